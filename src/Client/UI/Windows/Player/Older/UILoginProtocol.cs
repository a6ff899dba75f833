namespace UI;

public sealed class UILoginProtocolData : UIData
{
    /// <summary>Hears true when the player agrees.</summary>
    public Action<bool>? callback;
}

/// <summary>The terms of service: to be agreed to, or only to be read.</summary>
public sealed class UILoginProtocol : UIBase
{
    /// <summary>The terms are only read, not agreed to.</summary>
    static bool isOnlyRead;

    [PopupField("Agree")] Toggle agree;
    [PopupField("Animation/BtnGreen")] SceneObject button;

    public override string assetPath => "Login/UILoginProtocol";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public static void ShowMenu(bool isView)
    {
        isOnlyRead = isView;
        WndMgr.Show<UILoginProtocol>();
    }

    protected override void OnLoad()
    {
        agree.Changed += on => button.Get<ButtonScale>().Interactable = on || isOnlyRead;
        button.OnClick(Answer);
    }

    protected override void OnShown()
    {
        agree.SceneObject.Active = !isOnlyRead;
        button.Get<ButtonScale>().Interactable = agree.On || isOnlyRead;
    }

    void Answer()
    {
        if (!isOnlyRead && !agree.On) return;

        WndMgr.Hide<UILoginProtocol>();
        if (!isOnlyRead) (InitData as UILoginProtocolData)?.callback?.Invoke(true);
    }
}
