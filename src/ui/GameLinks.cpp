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
    std::string address = std::string("mailto:") + kSupportMail + "?subject=";
    for (const char letter : engine::UrlEscape(subject))
        letter == '+' ? address += "%20" : address += letter;  // mail programs would show the plus
    engine::OpenLink(address);
}

}  // namespace velmora::GameLinks
