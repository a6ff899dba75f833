/*
 * Writes the amounts the player owns into the counters of the main screen and animates gains of
 * gold and diamonds. InitRssInfo creates the two TopCounter objects and must run before the
 * refresh, roll, sparkle and breathe methods, which use them without a null check. RefreshRssInfo
 * sets plain texts, while ShowRssNumAdd rolls from the amount before a gain to the present one.
 * The MapResources table drives the texts, visibility and clicks of the four map resources, so its
 * order and node names matter to all three.
 */
using Game.Data;

namespace UI;

// The counters: gold and diamonds at the top, the four resources of the map, stamina and line-ups on their tabs.
public sealed partial class UIMainPopup
{
    /// <summary>Larger amounts keep their short form and don't roll.</summary>
    const long LargestRollingAmount = 9_999_999;

    /// <summary>In the order of the pages of the resource window.</summary>
    static readonly (string Node, int Asset, string UnlockKey)[] MapResources =
    [
        ("coin", ConfigID.VM_Gold, "Unlock_Era1"),
        ("corn", ConfigID.VM_Corn, "Unlock_Era2"),
        ("wood", ConfigID.VM_Wood, "Unlock_Era3"),
        ("diamond", ConfigID.VM_Crystal, "Unlock_Era4"),
    ];

    [PopupField("content/TopResource")] SceneObject m_rssObj;
    [PopupField("content/Right_Top_other")] SceneObject m_ResourceObj;
    [PopupField(MenuPath + "/World/Selected/Slider")] Slider _worldPowerSlider;
    [PopupField(MenuPath + "/World/Selected/Slider/fill/TxtNum")] Text _worldPowerNum;
    [PopupField(MenuPath + "/Skill/Selected/Formation/BackGround/TxtNum")] Text _formationNum;

    /// <summary>
    /// The stamina pair remembers what was last written. It starts at -1, which ordinary counts
    /// don't match, so the first refresh writes the texts.
    /// </summary>
    TopCounter gold = null!, diamonds = null!;
    (long Points, long Most) shownStamina = (-1, -1);

    /// <summary>Where the loot of a battle on the map starts to fly; without one, none flies.</summary>
    public RectTransform? MapFlyStartAnchor { get; set; }

    public void RefreshRssInfo()
    {
        gold.Amount.Value = ShortAmount(ConfigID.VM_Gold);
        diamonds.Amount.Value = mWidget.TextDiamond.Value = ShortAmount(ConfigID.VM_Diamond);
        foreach (var (node, asset, _) in MapResources) m_ResourceObj.Child(node).Get<Text>("Layout/Text").Value = ShortAmount(asset);
    }

    /// <summary>Rolls the counters up from what they were before the last gain.</summary>
    public void ShowRssNumAdd()
    {
        // Each counter rolls only if its own query reports a gain, so gold can roll while diamonds
        // stand still.
        if (PlayerAssetsMgr.I.GetRssGoldAddInfo(out long goldBefore)) gold.Roll(goldBefore, PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold));
        if (PlayerAssetsMgr.I.GetRssDiamondAddInfo(out long before)) diamonds.Roll(before, PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond));
    }

    public void ShowRssHitEffect(GameCurrencyEnum type) => CounterOf(type).Sparkle();

    /// <summary>The icon of gold or diamonds breathes while some are flying to it.</summary>
    public void SetVMIconAnimationStatus(GameCurrencyEnum type, bool status) => CounterOf(type).Breathe(status);

    public void RefreshWorldPower()
    {
        PlayerAssetsMgr.I.GetShowAction(out long points, out long most);
        if (shownStamina == (points, most)) return;

        shownStamina = (points, most);
        // With a maximum of 0 the slider is set to 0, as the float division would give NaN or
        // infinity. The cast keeps 30 of 120 at 0.25, where whole numbers would give 0.
        _worldPowerSlider.Value = most > 0 ? (float)points / most : 0;
        _worldPowerNum.Value = $"{points}/{most}";
    }

    /// <summary>How many of the open line-ups have a hero.</summary>
    public void UpdateFormationNum()
    {
        bool isOpen = IsOpen("Unlock_formation");
        var data = GameData.I.LineUpData;
        // The entries of lockedList are the line-ups that count as open here, whatever the name
        // suggests. A hero ID of 0 marks an empty place. With three entries, two of them holding a
        // hero, and a LockedCount of 3, the text reads "2 / 3".
        int manned = isOpen ? data.lockedList.Count(index => data.GetLineUpData()[index].heroes.Exists(hero => hero.heroID != 0)) : 0;
        _formationNum.Value = isOpen ? $"{manned} / {data.LockedCount}" : LocalizationMgr.Get("Formation_Text_35");
        // The text's parent is hidden while line-ups are locked, so the number and its background
        // vanish together.
        _formationNum.SceneObject.Parent!.Active = isOpen;
    }

    public void OnRefreshHeroLineData()
    {
        CheckHeroSkillBtnState();
        UpdateFormationNum();
        SetFlushData();
    }

    static string ShortAmount(int currency) => UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetVMCount(currency), 1);

    /// <summary>
    /// Every currency other than gold ends at the diamond counter, so a new currency needs its own
    /// case here.
    /// </summary>
    TopCounter CounterOf(GameCurrencyEnum currency) => currency == GameCurrencyEnum.CURRENCY_GOLD ? gold : diamonds;

    void InitRssInfo()
    {
        gold = new TopCounter(m_rssObj.Child("Coin"), "VM_Gold_Breath", GameCurrencyEnum.CURRENCY_GOLD);
        diamonds = new TopCounter(m_rssObj.Child("Diamond"), "VM_Diamond_Breath", GameCurrencyEnum.CURRENCY_DIAMOND);
        SetVmRssVisible();
        RefreshWorldPower();
    }

    void BindResourceClicks()
    {
        foreach (var (index, resource) in MapResources.Index())
        {
            // Pages count from 1 and follow the table: coin opens page 1, diamond page 4. The
            // variable is declared inside the loop, so each click handler keeps its own page.
            var page = new UIMainResourcePopData { pageIndex = index + 1 };
            m_ResourceObj.Child(resource.Node).OnClick(() => PopupManager.I.ShowPanel<UIMainResourceView>(page));
        }
    }

    void SetVmRssVisible()
    {
        foreach (var (node, _, unlockKey) in MapResources) m_ResourceObj.Child(node).Active = IsOpen(unlockKey);
    }

    void OnDepotInfoNtf(DepotInfoNtf notice)
    {
        LPlayer.I.DepotResList = notice.resList;
        // The stored list is replaced first, so whatever the visibility check reads is already up
        // to date.
        SetVmRssVisible();
    }

    /// <summary>
    /// One counter at the top: its amount, its breathing icon, its glow and the button that leads
    /// to getting more.
    /// </summary>
    sealed class TopCounter
    {
        readonly Animation icon;
        readonly SceneObject glow;
        readonly string breath;
        Tween? glowing;

        public TopCounter(SceneObject root, string breath, GameCurrencyEnum currency)
        {
            this.breath = breath;
            Amount = root.Get<Text>("Layout/Text");
            icon = root.Get<Animation>("Layout/Icon");
            glow = root.Child("Layout/Icon/UI_jinbi_shouji");
            root.Child("Add").OnClick(() => ItemStoreMgr.I.OpenGetAssetPop(currency, 0));
        }

        public Text Amount { get; }

        public void Roll(long from, long to)
        {
            // The limit itself still rolls: 9,999,999 does, 10,000,000 doesn't, and then the text
            // keeps what RefreshRssInfo wrote.
            if (to <= LargestRollingAmount) UIHelper.AddNum(Amount, from, to, 1, true);
        }

        public void Sparkle()
        {
            // Its emitters burst whenever they are shown, so it is hidden in between.
            glow.Active = false;
            glow.Active = true;
            // The pending switch-off of an earlier sparkle has to go. If a second one came 0.4
            // after the first, the old pause of 0.6 would otherwise put out the new glow after
            // only 0.2.
            glowing?.Kill();
            glowing = Tween.Pause(.6f).OnEnd(() => glow.Alive?.Active = false);
        }

        public void Breathe(bool isOn)
        {
            if (isOn)
            {
                icon.Play(breath);
                return;
            }
            icon.Stop();
            // Stopping can leave the icon at any size within the breath, so its scale is put back
            // by hand.
            icon.Transform.LocalScale = Vector3.One;
        }
    }
}
