namespace LocalServer;

static class Heads
{
    extension(UnifyPlayerHead head)
    {
        /// <summary>The same picture as letters and the map have it.</summary>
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
