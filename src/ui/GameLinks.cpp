/*
 * Opens a mailto link with the subject, adding the user handle only when the stored user name
 * isn't empty.
 */
#include "ui/GameLinks.h"

#include "engine/web/Links.h"
#include "engine/web/Web.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/UserData.h"
#include "rules/GameContext.h"

namespace velmora::GameLinks {

void WriteToSupport(std::string subject) {
    const bool hasHandle = !transaction::TransactionDBManager::Instance().User().UserName.empty();
    if (hasHandle) subject += " " + GameContext::UserHandle();
    // Escaped after the handle is added, so that spaces or an ampersand can't break up the link.
    engine::OpenLink(std::string("mailto:") + kSupportMail + "?subject=" + engine::UrlEscape(subject));
}

}  // namespace velmora::GameLinks
