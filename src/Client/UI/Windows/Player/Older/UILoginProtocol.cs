namespace UI;

public sealed class UILoginProtocolData : UIData
{
    /// <summary>Called with true if the player agrees.</summary>
    public Action<bool>? callback;

    /// <summary>Whether to only display the terms, without asking for agreement.</summary>
    public bool isOnlyRead;
}

/// <summary>Displays the terms of service, and optionally asks the player to agree.</summary>
public sealed class UILoginProtocol : UIBase
{
    [PopupField("Agree")] Toggle agree;
    [PopupField("Animation/BtnGreen")] SceneObject button;

    public override string assetPath => "Login/UILoginProtocol";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    bool IsOnlyRead => InitData is UILoginProtocolData { isOnlyRead: true };

    public static void ShowMenu(bool isView) => WndMgr.Show<UILoginProtocol>(new UILoginProtocolData { isOnlyRead = isView });

    protected override void OnLoad() => button.OnClick(Answer, unless: () => IsOnlyRead || agree.On ? null : "");

    protected override void OnShown() => agree.SceneObject.Active = !IsOnlyRead;

    void Answer()
    {
        WndMgr.Hide<UILoginProtocol>();
        if (!IsOnlyRead) (InitData as UILoginProtocolData)?.callback?.Invoke(true);
    }
}
