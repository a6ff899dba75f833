using static Game.Data.AdEventEnum;

namespace UI;

public sealed class UIAdEventPopData : PopupData
{
    public int adEventId;
}

/// <summary>An offer for the merge field, with its benefit and a button to accept it. Closing the window declines it.</summary>
[Popup("Shop/UIAdEvent")]
public sealed class UIAdEventPop : HistoricPopup
{
    enum TriggerKind { Pay = 1, Advert, Free }

    const string Placement = "AdEventGame";

    [PopupField("Root/TitlPanel/Title")] Text title;
    [PopupField("Root/Top/Text")] Text desc;
    [PopupField("Root/Top/Item/Quality")] Image qualityImg;
    [PopupField("Root/Top/Item/Icon")] Image icon;
    [PopupField("Root/Button")] BtnDescWidget btn;
    [PopupField("Root/Button/Play")] SceneObject playIcon;
    [PopupField("Root/Button/Text")] Text btnDesc;
    [PopupField("Root/ButtonCost")] BtnCostWidget costBtn;
    [PopupField("Root/Text1")] Text bottomDesc;

    CEvents? cfg;

    /// <summary>Whether the player hasn't accepted the offer yet.</summary>
    bool isPending;

    protected override void OnLoad()
    {
        sceneObject.Child("Root/NoThanks").OnClick(() => Close());
        sceneObject.Get<Text>("Root/NoThanks").Value = LocalizationMgr.Get("Trigger_ad_btn_001");
    }

    protected override void OnShown()
    {
        isPending = true;
        cfg = CH<CEvents>.I((Data as UIAdEventPopData)?.adEventId ?? 0);
        if (cfg is not { } row) return;

        title.Value = LocalizationMgr.Get(row.Name);
        desc.Value = LocalizationMgr.Format(row.Desc, Arguments(row));
        UIHelper.SetImage(qualityImg, UIQualityTools.GetAdEventQuality(row.Quality), "Quality");
        UIHelper.SetImage(icon, row.Icon, "AdEvent");
        ShowButton(row);
    }

    /// <summary>Declines the offer if it hasn't been accepted.</summary>
    protected override void OnHidden()
    {
        if (cfg is { } row && isPending) AdEventGameMgr.I.OnAdEventEndReq(row.Id, succeed: false, row.Type, param: 0);
        cfg = null;
    }

    static object[] Arguments(CEvents row) => (AdEventEnum)row.Type switch
    {
        ChangeScene => [LocalizationMgr.Get(CH<CR8Sence>.I(row.Param1)?.Name ?? $"{row.Param1}"), ""],
        SpeedGame => [row.Param1 + 1, ""],
        SummonHero => [LocalizationMgr.Get(CH<CR8Hero>.I(row.Param1)?.Name ?? ""), ""],
        JumpOffImmediately => [row.Param1, LevelGameData.I.CurrGameLevel + row.Param1 + 1],
        SummonCoinEnemy => [row.Param1, UIStringUtils.ExchangeValue(CoinsOf(row))],
        _ => [row.Param1, ""],
    };

    /// <summary>Gold carried by the summoned monsters at the current level.</summary>
    static long CoinsOf(CEvents row)
    {
        var firstWave = Cfg.C.CR8Stage.GetComposeList(LevelGameData.I.FieldLevel).FirstOrDefault();
        return row.Param1 * (long)(firstWave?.MonsterGold ?? 0);
    }

    void ShowButton(CEvents row)
    {
        var trigger = (TriggerKind)row.Trigger;
        btn.SetRootVisible(trigger != TriggerKind.Pay);
        costBtn.SetRootVisible(trigger == TriggerKind.Pay);

        playIcon.Active = trigger == TriggerKind.Advert;
        btnDesc.Value = LocalizationMgr.Get(trigger == TriggerKind.Advert ? "Trigger_ad_btn_002" : "Field_take");
        bottomDesc.SceneObject.Active = trigger == TriggerKind.Free;
        bottomDesc.Value = LocalizationMgr.Get("Trigger_ad_btn_003");

        btn.SetBtnClickCallBack(() => Take(row));
        if (trigger != TriggerKind.Pay) return;

        costBtn.SetBtnClickCallBack(() => Take(row));
        costBtn.SetData(new VMData(row.TriggerParam1, row.TriggerParam2));
    }

    void Take(CEvents row)
    {
        switch ((TriggerKind)row.Trigger)
        {
            case TriggerKind.Free:
                OnAccepted(row.Id);
                break;
            case TriggerKind.Advert:
                AdTimingMgr.I.Play(Placement, _ => OnAccepted(row.Id));
                break;
            case TriggerKind.Pay when row.TriggerParam1 == ConfigID.VM_Diamond:
                UIHelper.OpenConfirmPop(() => AdEventGameMgr.I.OnAdEventCostReq(row.Id),
                    title: LocalizationMgr.Get("Buying_Confirm_Tips_Title"),
                    content: LocalizationMgr.Format("Buying_Confirm_Tips_Content", row.TriggerParam2), openComfirmBtn: true);
                break;
            case TriggerKind.Pay:
                AdEventGameMgr.I.OnAdEventCostReq(row.Id);
                break;
        }
    }

    /// <summary>Activates the accepted offer.</summary>
    [PopupEvent(TEventType.AdEventGame)]
    void OnAccepted(int eventId)
    {
        if (CH<CEvents>.I(eventId) is { Duration: not 0 } row)
        {
            if ((TriggerKind)row.Trigger == TriggerKind.Advert) AdShopMgr.I.BuyAdItem(row.TriggerParam1);
            isPending = false;
            AdEventGameMgr.I.UpdateEventDic(row.Id);
            AdEventGameMgr.I.Take(row);
        }

        Close();
    }

    [PopupEvent(TEventType.OnSwitchMainUI)]
    void OnSwitched() => Close();
}
