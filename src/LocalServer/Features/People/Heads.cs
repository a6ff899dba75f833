namespace LocalServer;

static class Heads
{
    extension(UnifyPlayerHead head)
    {
        /// <summary>Returns the same picture in the format of letters and the map.</summary>
        public Icon ToIcon(MailIconType type) => new()
        {
            iconType = type,
            cfgID = head.avatarCfgID,
            customHead = head.customHead,
            useCustomHead = head.useCustomHead,
            isForeverCard = head.isForeverCard,
        };
    }
}
