using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace Dizi.UI;

/// <summary>A carousel of the pools, with the odds and price of the one in the centre.</summary>
sealed class UILotteryPop_CardPool : LotteryPage
{
    const int DefaultPool = 2;

    /// <summary>In ten-thousandths. If the odds for one grade are at least this high, the pool is said to give matching soldiers.</summary>
    const int DominantOdds = 9000;

    static readonly string[] oddsLines = ["Normal", "Rare", "Epic"];

    readonly ScrollViewPro scrollViewPro;
    int curSelectType;

    public UILotteryPop_CardPool(SceneObject root) : base(root)
    {
        scrollViewPro = root.Get<ScrollViewPro>("ScrollView");
        scrollViewPro.onInitializeItem += OnInitItem;
        scrollViewPro.onStartMove += () => ShowSelection(false);
        scrollViewPro.onStopMove += OnStopMove;
        root.Child("Button").OnClick(Draw);
    }

    /// <summary>Text key that says what the pool is good for, based on its odds.</summary>
    static string PurposeOf(CArmyDrawMode pool)
    {
        bool isAllOrNothing = pool.ProPreview is [> 0, 0, > 0];
        if (isAllOrNothing) return "Lottery_use_gamble";
        if (pool.ProPreview.Max() >= DominantOdds) return "Lottery_use_equals";
        return pool.FirstGrade > 0 ? "Lottery_use_strong" : "Lottery_use_many";
    }

    static string SelectionKey => $"LotteryArmy_{LPlayer.I.PlayerID}";

    public void Show()
    {
        m_Root.Active = true;
        m_Root.RectTransform.LayoutNow();
        scrollViewPro.maxNum = TableSet.Current.All<CArmyDrawMode>().Count;
        scrollViewPro.refresh_list();

        int lastChosen = KeyStore.Has(SelectionKey) ? KeyStore.GetInt(SelectionKey) : DefaultPool;
        int pool = Math.Clamp(lastChosen, 1, scrollViewPro.maxNum);
        scrollViewPro.index = pool;
        UpdateSelectInfo(pool);
    }

    public void Draw() => Draws.RandomSoliderReq(curSelectType);

    public override void OnUpdateBtn()
    {
        var label = m_Root.Get<Text>("Button/Text");
        bool free = Draws.IsLuckyTime();
        ShowPrice(label, free ? 0 : Draws.GetCurrDrawCost(curSelectType), CurrencyGameData.I.ResGold);
        if (free) label.Value = LocalizationMgr.Get("Officer_Equip_Luckytime");
        m_Root.Child("Button/Coin").Active = !free;
        ShowOdds();
        ShowLuck();
    }

    void OnInitItem(SceneObject card, int pool)
    {
        card.OnClick(() => scrollViewPro.tweenToIndex(pool));
        UIHelper.SetQualityPaper(card.Get<Image>("Item/CardBG"), pool);
        foreach (var (i, star) in card.Child("Item/Star").Children.Index()) star.Active = i < pool;
    }

    void OnStopMove(int pool)
    {
        UpdateSelectInfo(pool);
        KeyStore.Set(SelectionKey, pool);
        KeyStore.Save();
    }

    void UpdateSelectInfo(int index)
    {
        curSelectType = index;
        var pool = TableSet.Current.Get<CArmyDrawMode>(index);
        m_Root.Get<Text>("Probability/ProbabilityBG/Use").Value = LocalizationMgr.Get(PurposeOf(pool));
        foreach (var (i, name) in oddsLines.Index())
        {
            var grade = m_Root.Get<Text>($"Probability/ProbabilityBG/{name}_text");
            var odds = grade.SceneObject.Get<Text>($"{name}_Num");
            ShowGrade(grade, pool.FirstGrade + i);
            odds.Value = $"{pool.ProPreview[i] / 100f:0.0}%";
            odds.Color = grade.Color;
            new CompSoldierStar(grade.SceneObject.Child("Level")).SetLv(LowestLevel + pool.FirstGrade + i);
        }

        ShowSelection(true);
        OnUpdateBtn();
    }

    void ShowSelection(bool atRest)
    {
        m_Root.Child("Yellow_Frame").Active = atRest;
        ShowOdds();
    }

    /// <summary>
    /// Shows the odds of the pool in the centre or, before a lucky draw, a note that its cards come from the last pool used.
    /// </summary>
    void ShowOdds()
    {
        bool isLucky = Draws.IsLuckyTime();
        m_Root.Child("Probability").Active = m_Root.Child("Yellow_Frame").Active && !isLucky;
        m_Root.Child("LastPool").Active = isLucky;
    }
}
