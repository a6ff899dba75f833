namespace Logic;

/// <summary>Starts all that players have to do with each other but friends and letters.</summary>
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
