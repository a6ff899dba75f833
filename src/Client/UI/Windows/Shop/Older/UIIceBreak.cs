namespace UI;

/// <summary>Shows only the first-purchase gifts, with the template of <see cref="UIGiftPopupPop"/>.</summary>
[Popup("Shop/UIGiftBag")]
public sealed class UIIceBreak : HistoricPopup
{
    [PopupField("")] UIGiftPopup window;

    IcebreakingWidget gifts = null!;

    public override bool PopBackEnabled => true;

    protected override void OnLoad()
    {
        foreach (var page in window.GoContent.Children)
        {
            page.Active = page.Get<UIGiftPopupWidget>().GiftType == GiftTypeEnum.Icebreaking;
            if (page.Active) gifts = new IcebreakingWidget(page);
        }

        window.SBarPage.Horizontal = false;
        foreach (var control in (SceneObject[])[window.BtnPageLeft, window.BtnPageRight, window.TabGrp.SceneObject])
            control.Active = false;
    }

    protected override void OnPreShown()
    {
        UpdateEnable = true;
        SetData();
    }

    protected override void OnUpdate(float deltaTime) => gifts.OnUpdate(deltaTime);

    protected override void OnDestroyed() => gifts.Destroy();

    /// <summary>Shows the gifts, or closes the window when none is left.</summary>
    [PopupEvent(TEventType.ShopModuleRefresh)]
    void SetData()
    {
        if (IcebreakingMgr.I.CheckHasIceGift())
            gifts.SetData();
        else
            Close();
    }
}
