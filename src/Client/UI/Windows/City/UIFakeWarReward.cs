using Dizi.Game.FakeHand;
using Game.Level;

namespace UI;

public sealed class UIFakeWarRewardPopData : UIData
{
    /// <summary>Called with true if the player has claimed the reward, otherwise with false.</summary>
    public Action<bool>? closeCallBack;

    /// <summary>
    /// Start of the player's absence, in milliseconds of server time. The window then lists the news since that time; 0 for none.
    /// </summary>
    public long since;

    /// <summary>Called before the window closes because the player has clicked a news item.</summary>
    public Action? onNewsClicked;
}

/// <summary>
/// Template references of the idle reward: amounts, hourly rates at the current and the next better stage, and the rules.
/// </summary>
public sealed class UIFakeWarRewardPop : UIWidget
{
    public Text TextCoin, TextCoinPH, TextCoinPHNext;
    public Text TextExp, TextExpPH, TextExpPHNext;
    public Text TextDesc, TextTip;
    public ButtonScale BtnGet;
}

/// <summary>Idle rewards since the chest was last emptied. The server calculates and pays them.</summary>
public sealed class UIFakeWarReward : UIBase
{
    const float RefreshSeconds = 20;
    const int StorageBonus = GameConfig.PROP_OFFLINE_MAX;
    const int RateBonus = GameConfig.PROP_OFFLINE_ADD;

    [PopupField("Root/RewardTips")] SceneObject rewardTipsObj;
    [PopupField("Root/content/Coin")] SceneObject goldObj;
    [PopupField("Root/content/Diamond")] SceneObject experienceObj;

    [PopupField("Root/News")] SceneObject newsPanel;
    [PopupField("Root/News/List")] SceneObject newsList;

    bool isClickGet;

    /// <summary>Whether the player wants the tips expanded.</summary>
    bool isShowTips = true;

    public override string assetPath => "MainCity/UIIdleReward";
    public override EPopPanelType PopPanelType { get; set; } = EPopPanelType.PopupNoMask;

    long Since => (InitData as UIFakeWarRewardPopData)?.since ?? 0;

    UIFakeWarRewardPop Controls => getWidget<UIFakeWarRewardPop>()!;

    protected override void OnLoad()
    {
        sceneObject.Child("Black").OnClick(CloseSelf);
        sceneObject.Child("Root/Title/InfoBtn").OnClick(ToggleTips);
        Controls.BtnGet.SceneObject.OnClick(Collect);
    }

    protected override void OnShown()
    {
        isClickGet = false;
        ShowAmounts([]);
        var stage = TableSet.Current.Stage(LevelGameData.I.CurrGameLevel);
        ShowRates(stage);
        UpdateRewardTips(stage);
        rewardTipsObj.Active = isShowTips && Since == 0;
        ShowNews();

        MessageMgr.RegisterMsg<AutoCollectOpenAck>(this, answer => ShowAmounts(answer.awards));
        RequestAmounts();
        Every(RefreshSeconds, RequestAmounts);
    }

    protected override void OnHidden(bool isClearAll) => (InitData as UIFakeWarRewardPopData)?.closeCallBack?.Invoke(isClickGet);

    /// <summary>Lists the news since the player left.</summary>
    [PopupEvent(TEventType.MailListChange)]
    [PopupEvent(TEventType.UnionGiftInfoAck)]
    [PopupEvent(TEventType.PastNewsReceived)]
    void ShowNews()
    {
        var news = Since == 0 ? [] : AbsenceNews.Since(Since);
        newsPanel.Active = news.Count > 0;
        UIHelper.FillList(newsList, news, ShowLine);
    }

    void ToggleTips()
    {
        isShowTips = !rewardTipsObj.Active;
        rewardTipsObj.Active = isShowTips;
    }

    void ShowLine(SceneObject row, News line)
    {
        UIHelper.SetImage(row.Get<Image>("Icon"), line.Icon, "Mail");
        row.Get<Text>("Text").Value = EmojiPacks.Draw(line.Text);
        row.Get<Text>("Age").Value = line.Age;
        row.OnClick(() => Follow(line));
    }

    void Follow(News line)
    {
        (InitData as UIFakeWarRewardPopData)?.onNewsClicked?.Invoke();
        CloseSelf();
        line.Open();
    }

    static void RequestAmounts() => MessageMgr.Send(new AutoCollectOpenReq());

    static double Bonus(int property) => PlayerGameData.I.PropData.GetPropValue(property, isReal: true);

    static long GetHourlyYield(int drop) => FakeWarReward.YieldOf(drop, TimeSpan.SecondsPerHour);

    static string RateText(int drop) => UIHelper.PerHour($"{GetHourlyYield(drop)}");

    void ShowAmounts(List<TypIDVal> awards)
    {
        Controls.TextCoin.Value = AmountOf(ConfigID.VM_Gold);
        Controls.TextExp.Value = AmountOf(ConfigID.VM_HeroExp);

        string AmountOf(int id) => $"{awards.FindLast(award => award.ID == id)?.val ?? 0}";
    }

    void ShowRates(CLevel stage)
    {
        Controls.TextCoinPH.Value = RateText(stage.Drop1);
        goldObj.Active = GetHourlyYield(stage.Drop1) != 0;

        Controls.TextExpPH.Value = RateText(stage.Drop2);
        experienceObj.Active = GetHourlyYield(stage.Drop2) != 0;
    }

    /// <summary>
    /// Shows the rate of the next stage that pays more gold or, if there is none, of the current stage, along with the player's bonuses.
    /// </summary>
    void UpdateRewardTips(CLevel stage)
    {
        var better = FakeWarReward.getNextLevel(stage.Id);
        var next = better ?? stage;
        rewardTipsObj.Child("Desc/NameText").Active = better != null;
        string stages = FakeWarReward.getNextLevel(next.Id) is { } after ? $"{next.Id}-{after.Id}" : $"{next.Id}";
        rewardTipsObj.Get<Text>("TitleText").Value = LevelGameData.I.HasWonAll
            ? LocalizationMgr.Get("Level_all_won")
            : $"{LocalizationMgr.Get("Hungup_text1")} {stages}";
        Controls.TextCoinPHNext.Value = RateText(next.Drop1);
        Controls.TextExpPHNext.Value = RateText(next.Drop2);
        Controls.TextDesc.Value = LocalizationMgr.Format("Hungup_Maximum_Time", MetaConfig.OnHookStorageCubage);
        Controls.TextTip.Value = string.Join(
            '\n', Percent("Hungup_Storage", StorageBonus), Percent("Hungup_Gold_Production", RateBonus),
            Percent("Hungup_Exp_Production", RateBonus));

        static string Percent(string key, int property) => LocalizationMgr.Format(key, Math.Round(Bonus(property) * 100, 1));
    }

    void Collect()
    {
        isClickGet = true;
        FakeWarManage.I.Collect();
        CloseSelf();
    }
}
