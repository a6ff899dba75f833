namespace UI;

/// <summary>Why <see cref="TEventType.TryReconnect"/> is fired.</summary>
public enum ReconnectEnum { None, HeartBeatTimeout, KickoutIsOtherLogin, SeverBreak, SeverBreakReally, FakeConnect }

/// <summary>Owns the mark that holds off all touches while the game waits for its server, and answers a lost connection.</summary>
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

    /// <summary>The same mark, without telling anybody.</summary>
    public void ShowWaitingMark(bool show)
    {
        if (show && reconnectRes == null) reconnectRes = ResourceMgr.LoadSceneObject(template);
        reconnectRes.Alive?.Active = show;
    }

    /// <summary>Removes the mark. The next show loads it anew.</summary>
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
