namespace UI;

/// <summary>
/// Offers automatic merging: at any time with the month card, otherwise for free (once a day or just once), and after that for watching an
/// advert, if any are available.
/// </summary>
[Popup("MainCity/UICompound")]
[OverTab(TRAIN)]
public sealed class UIMerage : HistoricPopup
{
    const string Placement = "merage";

    /// <summary>Value of <see cref="LSwitchMgr.MerageADSwitch"/> that allows each player a single free use instead of one a day.</summary>
    const int OncePerPlayer = 2;

    [PopupField("Root/Title/TitleText")] Text titleText;
    [PopupField("Root/Content/Left/Title")] Text leftTopText;
    [PopupField("Root/Content/Right/Title")] Text rightTopText;
    [PopupField("Root/Content/Left/Describe1")] Text describe1;
    [PopupField("Root/Content/Left/Describe2")] Text describe2;
    [PopupField("Root/Content/Left/Describe3")] Text describe3;
    [PopupField("Root/Content/Right/Describe")] Text rightDescribe;
    [PopupField("Root/Content/Left")] SceneObject leftHalf;
    [PopupField("Root/Content/Right")] SceneObject rightHalf;
    [PopupField("Root/Content/Left/Button")] SceneObject cardButton;
    [PopupField("Root/Content/Left/Button/OpenText")] Text cardButtonText;
    [PopupField("Root/Content/Right/Button/Advertising")] Text startButtonText;
    [PopupField("Root/Content/Right/Button")] SceneObject startButton;
    [PopupField("Root/Content/Right/Button/Icon")] SceneObject adIcon;

    public override int PanelId => 34;
    public override bool IsDisableDrag => true;

    static bool IsOncePerPlayer => LSwitchMgr.I.MerageADSwitch == OncePerPlayer;

    static string FreeKey => $"{(IsOncePerPlayer ? "Merage_Free_" : "Merage_New_Free_")}{LPlayer.I.PlayerID}";

    /// <summary>Value stored after the free use: a flag or the current day.</summary>
    static int UsedMark => IsOncePerPlayer ? 1 : (int)TimeSpan.FromMilliseconds(GameTime.Time).TotalDays;

    static bool IsFree => GamePlayerPrefs.GetInt(FreeKey) < UsedMark;

    /// <summary>Whether the free use is spent and there are no adverts to pay for another.</summary>
    static bool IsUsedUp => !IsFree && !AdShopGameData.I.AreAdsEnabled;

    protected override void OnLoad()
    {
        SetTexts();

        // Clicking anywhere in a half has the same effect as its button, although only the button turns grey.
        Refusal.Set(cardButton, () => MonthCardMgr.AreForSale ? null : "Common_not_open_yet");
        Refusal.Set(startButton, () => IsUsedUp ? rightDescribe.Value : null);
        leftHalf.OnClick(() => Refusal.Use(cardButton, OnClickBuyCardText));
        rightHalf.OnClick(() => Refusal.Use(startButton, OnClickComposeBtn));
    }

    protected override void OnShown() => adIcon.Active = !IsFree && !IsUsedUp;

    void SetTexts()
    {
        string mergesByItself = LocalizationMgr.Get("AutoMerge_System_text_1");
        titleText.Value = mergesByItself;
        rightTopText.Value = mergesByItself;
        describe1.Value = mergesByItself;

        leftTopText.Value = LocalizationMgr.Get("AutoMerge_System_text_2");
        describe2.Value = LocalizationMgr.Get("AutoMerge_System_text_3");
        describe3.Value = LocalizationMgr.Get("AutoMerge_System_text_4");
        cardButtonText.Value = LocalizationMgr.Get("System_SDK_ADS_Erro_1");
        startButtonText.Value = LocalizationMgr.Get("AutoMerge_System_text_6");
        rightDescribe.Value = LocalizationMgr.Format("AutoMerge_System_text_8", MetaConfig.AutoTime / 60);
    }

    void OnClickComposeBtn()
    {
        if (IsFree)
        {
            GamePlayerPrefs.Set(FreeKey, UsedMark);
            StartAutoMerge();
            return;
        }

        int group = AdShopGameData.I.GetGroupId(ShopLogicConfig.Merge_AdID);
        AdTimingMgr.I.Play(Placement, _ => OnAdvertWatched(group), onAdPlayFailedAction: null, group, ShopLogicConfig.Merge_AdID);
    }

    void OnAdvertWatched(int group)
    {
        StartAutoMerge();
        AdShopMgr.I.BuyAdItem(ShopLogicConfig.Merge_AdID);
        AdTimingMgr.I.AdTimingBI("AdEndToOpenAutoMerge", $"groupId:{group}", $"adShopId:{ShopLogicConfig.Merge_AdID}");
    }

    void StartAutoMerge()
    {
        UIMainPopup.I?.OpenAutoMerge(refreshTime: true);
        Close();
    }

    void OnClickBuyCardText()
    {
        Close();
        MonthCardMgr.I.OpenMonthCardPop(MonthCardEnum.Common);
    }
}
