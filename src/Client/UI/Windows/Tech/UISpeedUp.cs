namespace UI;

/// <summary>A timer that can be shortened. Times are in milliseconds.</summary>
public sealed class SpeedUpData : PopupData
{
    public string Title = "";

    /// <summary>Returns the end in server time. Called repeatedly, so that changes by the server are taken into account.</summary>
    public required Func<long> GetEndTime;

    public long TotalTime;

    /// <summary>Creates the request for the given number of seconds.</summary>
    public required Func<int, IRequest> MsgCallback;

    /// <summary>Event that reports a successful speed-up.</summary>
    public TEventType MsgAckType = TEventType.None;
}

/// <summary>Spends the player's speed-up time on a timer. Closes when the timer has run out.</summary>
[Beside(typeof(UIEra))]
[Popup("Skill/UISpeedUp")]
public sealed class UISpeedUp : HistoricPopupLayer
{
    /// <summary>Milliseconds that may be wasted without asking for confirmation.</summary>
    const long MaxUnconfirmedWaste = 300_000;

    [PopupField("Root/Top/Title")] Text title;
    [PopupField("Root/SliderTime")] Slider bar;
    [PopupField("Root/SliderTime/Num")] Text timeLeft;
    [PopupField("Root/labSpeedUpTime")] Text owned;
    [PopupField("Root/speedUpGrid")] UIGrid grid;
    [PopupField("Root/speedUpGrid")] UISpeedUpItemList amounts;
    [PopupField("Root/labSpeedUpTimeDes")] Text spendRequiredText;
    [PopupField("Root/btnSpeedUp")] BaseBtnWidget spendRequiredButton;

    public static long OwnedSeconds => PlayerAssetsMgr.I.GetVMCount(TableSet.SpeedUpId) * 60;

    public override bool LFullScreen => true;

    public override bool PopBackEnabled => true;

    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.FullScreen;

    static List<ItemData> SpeedUpsInBag => PlayerAssetsMgr.I.GetItemsGranting(AssetType.Vm, TableSet.SpeedUpId);

    SpeedUpData Timer => (SpeedUpData)Data!;

    long TimeLeft => Timer.GetEndTime() - GameTime.Time;

    public override void Refresh()
    {
        if (TimeLeft < 0)
        {
            Close();
            return;
        }

        bar.Value = 1 - (float)TimeLeft / Math.Max(1, Timer.TotalTime);
        timeLeft.Value = UIHelper.GetFormatTime(TimeLeft);
        owned.Value = LocalizationMgr.Format("Barrack_Conscription_Text_12", UIHelper.GetFormatTime(OwnedSeconds * 1000));
        spendRequiredText.Value = LocalizationMgr.Format("Barrack_Conscription_Text_1", timeLeft.Value);
    }

    protected override void OnLoad() => spendRequiredButton.rootObj.OnClick(SpendRequired, unless: () => ReasonAgainst(1));

    /// <summary>
    /// Why this number of seconds can't be spent; null if it can. Speed-up items in the bag only count once they have been used.
    /// </summary>
    public static Reason? ReasonAgainst(int seconds)
    {
        if (OwnedSeconds >= seconds) return null;
        return SpeedUpsInBag is [] ? "Barrack_Conscription_desc_5" : new Reason("", OfferSpeedUpsInBag);
    }

    protected override void OnShown()
    {
        title.Value = Timer.Title;
        grid.Clear();
        grid.AddItems(amounts.ItemDataList.Select(amount => new SpeedUpItem.Data(amount, chosen => Spend(chosen.Time))));
        if (Timer.MsgAckType != TEventType.None) EventMgr.RegisterEvent(Timer.MsgAckType, OnSpedUp, this);
        Every(1, Refresh);
        Refresh();
    }

    void OnSpedUp()
    {
        FloatTips.FloatKey("Formation_Text_34");
        Refresh();
    }

    void SpendRequired()
    {
        // Round up to full seconds.
        long needed = Math.Max(0, TimeLeft + 999) / 1000;
        Spend((int)Math.Min(OwnedSeconds, needed));
    }

    void Spend(int seconds)
    {
        if (TimeLeft <= 0)
        {
            Close();
            return;
        }

        // Wait for the answer to the previous request, whose amount may already be enough.
        var request = Timer.MsgCallback(seconds);
        if (MessageMgr.IsAnswerPending(request.Answer)) return;

        if (seconds * 1000L - TimeLeft > MaxUnconfirmedWaste)
            ConfirmWaste(request);
        else
            MessageMgr.Send(request);
    }

    static void OfferSpeedUpsInBag() =>
        UIMsgBox.Ask("", LocalizationMgr.Get("Speed_ups_in_bag"), () => PlayerAssetsMgr.I.UseAll(SpeedUpsInBag));

    static void ConfirmWaste(IMessage request) =>
        UIMsgBox.Ask("", LocalizationMgr.Get("Barrack_Conscription_desc_3"), () => MessageMgr.Send(request));
}
