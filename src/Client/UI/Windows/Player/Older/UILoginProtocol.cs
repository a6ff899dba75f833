namespace UI;

public sealed class UILoginProtocolData : UIData
{
    /// <summary>Called with true if the player agrees.</summary>
    public Action<bool>? callback;

    /// <summary>Whether to only display the terms, without asking for agreement.</summary>
    public bool isReadOnly;
}

/// <summary>Displays the terms of service, and optionally asks the player to agree.</summary>
public sealed class UILoginProtocol : UIBase
{
    [PopupField("Agree")] Toggle agree;
    [PopupField("Animation/BtnGreen")] SceneObject button;

    public override string assetPath => "Login/UILoginProtocol";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    bool IsReadOnly => InitData is UILoginProtocolData { isReadOnly: true };

    public static void ShowMenu(bool isView) => WndMgr.Show<UILoginProtocol>(new UILoginProtocolData { isReadOnly = isView });

    protected override void OnLoad() => button.OnClick(Confirm, unless: () => IsReadOnly || agree.On ? null : "");

    protected override void OnShown() => agree.SceneObject.Active = !IsReadOnly;

    void Confirm()
    {
        WndMgr.Hide<UILoginProtocol>();
        if (!IsReadOnly) (InitData as UILoginProtocolData)?.callback?.Invoke(true);
    }
}
