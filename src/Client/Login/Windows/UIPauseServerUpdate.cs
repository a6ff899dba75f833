namespace UI;

public sealed class UIPauseServerUpdateData : PopupData
{
    /// <summary>Server time, in milliseconds.</summary>
    public long endTime;

    /// <summary>0 if the maintenance isn't limited to one server.</summary>
    public int ServerID;
}

/// <summary>
/// Stops the login during maintenance. If only one server is affected, checks for some minutes whether it is available again, and then
/// restarts the login. Closing the window quits the program.
/// </summary>
[Popup("Loading/UIPauseServerUpdate")]
public sealed class UIPauseServerUpdate : BasePopup, IRequiresAnswer
{
    const float PollSeconds = 60;

    [PopupField("Root/Buttons/FaceBookBtn")] SceneObject btnFacebook;
    [PopupField("Root/Buttons/DiscordBtn")] SceneObject btnDiscord;
    [PopupField("Root/Buttons/aiHelpBtn")] SceneObject btnAiHelp;
    [PopupField("Root/Title/CloseBtn")] SceneObject btnClose;
    [PopupField("Root/Time/Text")] TimeUpdateText endTimeText;

    NTimer.Timer? curTimer;

    UIPauseServerUpdateData Notice => (UIPauseServerUpdateData)Data!;

    protected override void OnStart()
    {
        BindPage(btnFacebook, BuildSettings.Get("social_page"));
        BindPage(btnDiscord, BuildSettings.Get("chat_invite"));
        btnAiHelp.Active = AIhelpService.Instance.IsOpen;
        BindClickListener(btnAiHelp, () => AIhelpService.Instance.ShowFAQs());
        BindClickListener(btnClose, PlatformUtility.QuitGame);
    }

    protected override void OnOpenStart()
    {
        endTimeText.InitEndTime(Notice.endTime);
        if (Notice.ServerID < 1) return;

        NTimer.TickNoPool(ref curTimer, MetaConfig.Maintenance_Time * 60, PollSeconds, () => MessageMgr.Send(new ServersReq()));
        MessageMgr.RegisterMsg<ServersAck>(this, OnServers);
    }

    protected override void OnCloseStart() => NTimer.SafeDestroy(ref curTimer);

    void BindPage(SceneObject button, string address)
    {
        button.Active = address != "";
        BindClickListener(button, () => App.OpenUrl(address));
    }

    void OnServers(ServersAck answer)
    {
        var server = answer.servers.Find(server => server.serverID == Notice.ServerID);
        bool isBack = server != null && server.status != ServerStatus.Test;
        if (!isBack) return;

        Close();
        Main.ReStart();
    }
}
