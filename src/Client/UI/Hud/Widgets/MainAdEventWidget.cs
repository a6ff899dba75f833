namespace UI;

/// <summary>
/// Offers an advert event for a few seconds, shown by a ring that runs out. If the player ignores it, reports it as missed.
/// </summary>
public sealed class MainAdEventWidget(SceneObject? root) : BaseBtnWidget(root)
{
    const float Tick = .02f;
    const string QualityFolder = "Quality";

    [PopupField("Icon", mandatory: false)] Image? icon;
    [PopupField("Label/Name", mandatory: false)] Text? label;
    [PopupField("Slider", mandatory: false)] Image? timeBar;
    [PopupField("BG", mandatory: false)] Image? qualityImg1;
    [PopupField("Light", mandatory: false)] Image? qualityImg2;

    NTimer.Timer? timer;

    public void SetData(int adEventId)
    {
        if (CH<CEvents>.I(adEventId) is not { } row) return;

        SetRootVisible(true);
        UIHelper.SetImage(icon, row.Icon, "AdEvent");
        label.Alive?.Value = LocalizationMgr.Get(row.Name);
        UIHelper.SetImage(timeBar, UIQualityTools.GetAdEventQuality2(row.Quality), QualityFolder);
        UIHelper.SetImage(qualityImg1, UIQualityTools.GetAdEventQuality(row.Quality), QualityFolder);
        UIHelper.SetImage(qualityImg2, UIQualityTools.GetAdEventQuality1(row.Quality), QualityFolder);
        SetBtnClickCallBack(() => OpenOffer(row));
        CountDown(row);
    }

    /// <summary>Removes the offer without notifying the server.</summary>
    public void HideOffer()
    {
        SetRootVisible(false);
        Clear();
    }

    public override void Clear()
    {
        base.Clear();
        NTimer.SafeDestroy(ref timer);
    }

    protected override void OnInit() => SetRootVisible(false);

    void CountDown(CEvents row)
    {
        float left = MetaConfig.Trigger_ad_countdown_cd;
        timeBar.Alive?.Fill = 1;
        NTimer.TickNoPool(ref timer, NTimer.INF, Tick, () =>
        {
            left -= Tick;
            timeBar.Alive?.Fill = left / MetaConfig.Trigger_ad_countdown_cd;
            if (left >= 0) return;

            HideOffer();
            AdEventGameMgr.I.OnAdEventEndReq(row.Id, succeed: false, row.Type, param: 0);
        });
    }

    void OpenOffer(CEvents row)
    {
        PopupManager.I.ShowPanel<UIAdEventPop>(new UIAdEventPopData { adEventId = row.Id });
        HideOffer();
    }
}
