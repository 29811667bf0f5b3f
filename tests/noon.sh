# For tests that source this file it is noon, so that no day ends in the middle of them: at midnight, gifts and
# offers change. At their start the date differs from that in UTC, so that nothing can take one for the other.
hour=$(date -u +%-H)
export TZ=NOON$((hour < 12 ? hour + 12 : hour - 36))
