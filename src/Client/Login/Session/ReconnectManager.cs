namespace UI;

/// <summary>Reasons for firing <see cref="TEventType.TryReconnect"/>.</summary>
public enum ReconnectEnum { None, HeartBeatTimeout, KickoutIsOtherLogin, SeverBreak, SeverBreakReally, FakeConnect }

/// <summary>Shows the indicator that blocks all clicks while the game waits for its server, and handles lost connections.</summary>
public sealed class ReconnectManager : Ins<ReconnectManager>
{
    static readonly string template = ResourceDict.UIWndQ5R8("Reconnect/Reconnect");

    SceneObject? reconnectRes;

    public void Init() => EventMgr.RegisterEvent(TEventType.TryReconnect, OnTryReconnect, this);
    public void UnInit() => EventMgr.UnregisterEvent(this);

    public void ShowNetReconnectMark(bool show)
    {
        ShowWaitingMark(show);
        EventMgr.FireEvent(TEventType.ReconnectInfoPanel, show);
    }

    /// <summary>Shows or hides the same indicator without firing an event.</summary>
    public void ShowWaitingMark(bool show)
    {
        if (show && reconnectRes == null) reconnectRes = ResourceMgr.LoadSceneObject(template);
        reconnectRes.Alive?.Active = show;
    }

    /// <summary>Destroys the indicator. It is loaded again the next time it is shown.</summary>
    public void Unload()
    {
        reconnectRes.Alive?.Destroy();
        reconnectRes = null;
    }

    void OnTryReconnect(ReconnectEnum reason)
    {
        Log.Info($"TryReconnect: {reason}");
        switch (reason)
        {
            case ReconnectEnum.None:
                ShowNetReconnectMark(false);
                break;
            case ReconnectEnum.HeartBeatTimeout:
                ShowNetReconnectMark(false);
                PlatformUtility.RestartGame();
                break;
            case ReconnectEnum.KickoutIsOtherLogin:
                GameNetUtils.OtherDeviceLogin();
                break;
            case ReconnectEnum.SeverBreak:
                PlatformUtility.RestartGame();
                break;
            case ReconnectEnum.SeverBreakReally:
                ShowNetReconnectMark(false);
                UIMsgBox.PushNetDisconnectBox();
                break;
            case ReconnectEnum.FakeConnect:
                ShowNetReconnectMark(true);
                break;
        }
    }
}
