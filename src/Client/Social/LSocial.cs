namespace Logic;

/// <summary>Starts all social features except friends and mail.</summary>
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
