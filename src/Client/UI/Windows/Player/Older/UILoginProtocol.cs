namespace UI;

public sealed class UILoginProtocolData : UIData
{
    /// <summary>Hears true when the player agrees.</summary>
    public Action<bool>? callback;
}

/// <summary>The terms of service: to be agreed to, or only to be read.</summary>
public sealed class UILoginProtocol : UIBase
{
    static bool isView;

    [PopupField("Agree")] Toggle agree;
    [PopupField("Animation/BtnGreen")] SceneObject button;

    public override string assetPath => "Login/UILoginProtocol";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public static void ShowMenu(bool isView)
    {
        UILoginProtocol.isView = isView;
        WndMgr.Show<UILoginProtocol>();
    }

    protected override void OnLoad()
    {
        agree.Changed += on => button.Get<ButtonScale>().Interactable = on || isView;
        button.OnClick(Answer);
    }

    protected override void OnShown()
    {
        agree.SceneObject.Active = !isView;
        button.Get<ButtonScale>().Interactable = agree.On || isView;
    }

    void Answer()
    {
        if (!isView && !agree.On) return;

        WndMgr.Hide<UILoginProtocol>();
        if (!isView) (InitData as UILoginProtocolData)?.callback?.Invoke(true);
    }
}
