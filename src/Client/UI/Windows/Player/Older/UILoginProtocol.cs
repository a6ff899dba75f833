namespace UI;

public sealed class UILoginProtocolData : UIData
{
    /// <summary>Hears true when the player agrees.</summary>
    public Action<bool>? callback;
}

/// <summary>The terms of service: to be agreed to, or only to be read.</summary>
public sealed class UILoginProtocol : UIBase
{
    static bool m_IsView;

    [PopupField("Agree")] Toggle agree;
    [PopupField("Animation/BtnGreen")] SceneObject button;

    public override string assetPath => "Login/UILoginProtocol";

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public static void ShowMenu(bool isView)
    {
        m_IsView = isView;
        WndMgr.Show<UILoginProtocol>();
    }

    protected override void OnLoad()
    {
        agree.Changed += on => button.Get<ButtonScale>().Interactable = on || m_IsView;
        button.OnClick(Answer);
    }

    protected override void OnShown()
    {
        agree.SceneObject.Active = !m_IsView;
        button.Get<ButtonScale>().Interactable = agree.On || m_IsView;
    }

    void Answer()
    {
        if (!m_IsView && !agree.On) return;

        WndMgr.Hide<UILoginProtocol>();
        if (!m_IsView) (InitData as UILoginProtocolData)?.callback?.Invoke(true);
    }
}
