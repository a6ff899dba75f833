using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root")] internal UIFormationDrawCard DrawCard;
}

/// <summary>
/// The draw button with its price and luck. The lottery shows the drawn soldiers; when it closes, <see cref="LevelDrawFlights"/> take over.
/// </summary>
public sealed class UIFormationDrawCard(SceneObject root) : LevelPart(root)
{
    public const string PrefKeyDrawCard = "DiziDrawCard";
    public const string PrefKeyMergeArmyHint = "Fte_MergeSoldierShow";

    /// <summary>Advice that hides the button's tip.</summary>
    public const string NoTip = "";

    /// <summary>Preference that records whether the player has opened the pools, which replaced the price on the button.</summary>
    const string PrefKeyPools = "DiziDrawPools";

    const int GoldPool = 1;
    const int LastMergeHintLevel = 2;
    const float ClickLockSeconds = .6f;

    [PopupField("Battle/DrawCard")] SceneObject button;

    /// <summary>Until this time, a click doesn't draw. It can still open the lottery.</summary>
    float flyLockTime;

    /// <summary>Text key for the button's tip that replaces the default text; null if there is no advice.</summary>
    string? advice;

    /// <summary>Whether the player may choose among several kinds of draws.</summary>
    public static bool HasPools => MenuOepnUtils.CheckFuncOpenState("Draw_ExtraModeOpen");

    /// <summary>At the first stages, shows how to merge, at most once per player.</summary>
    public void TryShowMergeSoldierHint()
    {
        if (Battle.IsFighting || LevelGameData.I.CurrGameLevel > LastMergeHintLevel) return;
        if (GamePlayerPrefs.GetBoolByRole(PrefKeyMergeArmyHint)) return;

        GamePlayerPrefs.SetByRole(PrefKeyMergeArmyHint, true);
        Window.MergeGuide.TryTriggerGuideFormationArmySoliderSynthesis();
    }

    public override void OnPreparing()
    {
        advice = null;
        button.Active = MenuOepnUtils.IsPassFirstGameLevel;
        ShowLuckAndPrice();
    }

    [PopupEvent(TEventType.RefreshVMAck)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    public void ShowDrawCard()
    {
        int cost = HeroGameData.I.IsLuckyTime() ? 0 : HeroGameData.I.GetCurrDrawCost(GoldPool);
        var price = button.Get<Text>("Text");
        price.SceneObject.Active = !HasPools;
        price.Value = $"{cost}";
        ShortageColor.Show(price, CurrencyGameData.I.ResGold < cost);

        bool arePoolsNew = HasPools && !GamePlayerPrefs.GetBoolByRole(PrefKeyPools);
        button.Child("Pools").Active = HasPools;
        ShowTip(advice ?? (arePoolsNew ? "Lottery_pools_open" : NoTip));
    }

    /// <summary>Sets the text of the button's tip until the button is clicked or the board opens again.</summary>
    /// <param name="text">A text key, or <see cref="NoTip"/>.</param>
    public void SetAdvice(string text)
    {
        advice = text;
        ShowDrawCard();
    }

    public void UpdateDrawSlider()
    {
        var luck = button.Get<Slider>("DrawSlider");
        bool isLucky = HeroGameData.I.IsLuckyTime();
        luck.Max = (float)TableSet.Current.FullLuck;
        luck.Value = isLucky ? luck.Max : HeroGameData.I.LuckyValue;
        button.Get<Text>("DrawSlider/Curr").Value = isLucky ? LocalizationMgr.Get("Officer_Equip_Luckytime") : $"{luck.Value} / {luck.Max}";
    }

    [PopupEvent(TEventType.SoldierDrawsReceived)]
    void ShowLuckAndPrice()
    {
        UpdateDrawSlider();
        ShowDrawCard();
    }

    [PopupEvent(TEventType.RandomSoliderAck)]
    public void OnRandomSoliderAck(RandomSoliderAck answer, int luckBefore)
    {
        GamePlayerPrefs.SetByRole(PrefKeyDrawCard, true);
        OpenLottery(answer.id, answer.soldiers, answer.LuckVal - luckBefore);

        var drawn = answer.soldiers.SelectMany(soldier => Enumerable.Repeat(soldier.ID, (int)soldier.val)).ToList();
        BILog.UserClick("UILevel.DrawCard", "UILevel", "", ["level_card", string.Join(',', drawn)], isModuleBI: false);

        ShowLuckAndPrice();
        if (drawn.Count > 1) return;

        answer.posList.ForEach(Window.DrawFlights.QueueFlight);
        AudioMgr.Instance.PlaySound(GameAudioID.ui_gear_complete);
    }

    /// <summary>Starts the card's flight immediately, since the player may already have closed the lottery.</summary>
    [PopupEvent(TEventType.RandomSoliderGetLuckAck)]
    public void OnRandomSoliderGetLuckAck(RandomSoliderGetLuckAck answer)
    {
        Window.DrawFlights.QueueFlight(answer.battleFormationPos);
        PlayDrawCardSucceedEffect();
    }

    public void PlayDrawCardSucceedEffect()
    {
        flyLockTime = Clock.Time + ClickLockSeconds;
        ShowLuckAndPrice();
        Window.DrawFlights.StartFlights();
    }

    protected override void OnLoad() => button.OnClick(ClickFightCard);

    void ShowTip(string text)
    {
        button.Child("Tip").Active = text != NoTip;
        if (text != NoTip) button.Get<Text>("Tip/Text").Value = LocalizationMgr.Get(text);
    }

    void ClickFightCard()
    {
        if (advice != null)
        {
            advice = null;
            ShowDrawCard();
        }

        if (HeroGameData.I.LuckRewards.Count > 0)
        {
            OpenLottery(GoldPool, HeroGameData.I.LuckRewards);
        }
        else if (HasPools)
        {
            GamePlayerPrefs.SetByRole(PrefKeyPools, true);
            OpenLottery(0, []);
        }
        else if (Clock.Time >= flyLockTime)
        {
            flyLockTime = Clock.Time + ClickLockSeconds;
            HeroGameData.I.RandomSoliderReq(GoldPool);
        }
    }

    void OpenLottery(int pool, List<TypIDVal> soldiers, int luckGained = 0) => WndMgr.Show<UILotteryPopNew>(new UILotteryPopNew.CreateData
    {
        CardPoolType = pool,
        SoldierList = soldiers,
        AddLuckyValue = luckGained,
        CallbackClose = PlayDrawCardSucceedEffect,
    });
}
