namespace Logic;

/// <summary>Starts the chat, along with its red dots and the reports about players.</summary>
public static class LSocial
{
    public static void Init()
    {
        LChat.I.Init();
        LSocialRedPoint.I.Init();
        SocialContentDisplayProxy.I.Init();
        LSocialReportMgr.I.Init();
    }
}
