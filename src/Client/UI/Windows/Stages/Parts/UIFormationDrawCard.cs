using Dizi.Game.Data;
using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;
using HeroGameData = Dizi.Game.Data.HeroGameData;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root")] internal UIFormationDrawCard DrawCard;
}

/// <summary>
/// The draw button with its price and luck. A drawn soldier is shown by the lottery, and flies to its place when that closes.
/// </summary>
public sealed class UIFormationDrawCard(SceneObject root) : LevelPart(root)
{
    public const string PrefKeyDrawCard = "DiziDrawCard";
    public const string PrefKeyMergeArmyHint = "Fte_MergeSoldierShow";

    /// <summary>Remembers that the player has opened the pools, for which the button has lost its price.</summary>
    const string PrefKeyPools = "DiziDrawPools";

    const string Spark = "map_compose_lizi";

    const int GoldPool = 1;
    const int LastMergeHintLevel = 2;

    /// <summary>The place of a soldier who goes into the bag, not to a cell of the board.</summary>
    const int Bag = -1;

    const float ClickLockSeconds = .6f;
    const float FlightSeconds = 1;
    const float SparkScale = 80;

    /// <summary>Where the lottery has shown the card.</summary>
    static readonly Vector3 takeOffPlace = new(0, 270, 0);

    [PopupField("Battle/DrawCard")] SceneObject button;
    [PopupField("Battle/Barracks")] Transform bagButton;
    [PopupField("DrawCardEff")] SceneObject effRoot;

    /// <summary>The places of soldiers that the lottery is still showing.</summary>
    readonly List<int> posIdList = [];

    /// <summary>The sparks on their way, and their places.</summary>
    readonly Dictionary<SceneObject, int> flights = [];

    /// <summary>Until then a click draws nobody.</summary>
    float flyLockTime;

    /// <summary>What the tip at the button says in place of its own text; empty while other advice is to be read.</summary>
    string? advice;

    static bool HasPools => MenuOepnUtils.CheckFuncOpenState("Draw_ExtraModeOpen");

    /// <summary>Shows how to merge, once for each player and only on the first stages.</summary>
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
        LackColor.Show(price, CurrencyGameData.I.ResGold < cost);

        bool arePoolsNew = HasPools && !GamePlayerPrefs.GetBoolByRole(PrefKeyPools);
        button.Child("Pools").Active = HasPools;
        ShowTip(advice ?? (arePoolsNew ? "Lottery_pools_open" : ""));
    }

    /// <summary>Sets what the tip at the button says, until the next draw or fight.</summary>
    /// <param name="text">A key; an empty one keeps the button silent, and null leaves it to speak for itself.</param>
    public void Advise(string? text)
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

    [PopupEvent(TEventType.SoldierDrawsTold)]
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

        answer.posList.ForEach(Expect);
        AudioMgr.Instance.PlaySound(GameAudioID.ui_gear_complete);
    }

    /// <summary>Lets the card fly to its place. The player may have closed the lottery meanwhile, so its end isn't waited for.</summary>
    [PopupEvent(TEventType.RandomSoliderGetLuckAck)]
    public void OnRandomSoliderGetLuckAck(RandomSoliderGetLuckAck answer)
    {
        Expect(answer.battleFormationPos);
        PlayDrawCardSucceedEffect();
    }

    public void PlayDrawCardSucceedEffect()
    {
        flyLockTime = Clock.Time + ClickLockSeconds;
        ShowLuckAndPrice();
        if (posIdList.Count == 0) return;

        posIdList.ForEach(Fly);
        posIdList.Clear();
        Window.SetLockBtnStartGameWar();
    }

    protected override void OnLoad() => button.OnClick(ClickFightCard);

    /// <summary>Puts all who are still on their way in place: a hidden screen moves nothing.</summary>
    protected override void OnHidden()
    {
        foreach (int posId in posIdList.Concat(flights.Values)) Reveal(posId);
        foreach (var spark in flights.Keys) spark.Alive?.Destroy();
        posIdList.Clear();
        flights.Clear();
    }

    static void Reveal(int posId)
    {
        if (FormationGameData.I.GetMatrixByPosId(posId) is { isUnLock: true, armyId: not 0 } cell)
            cell.SetActive(true);
        TerrainMgr.I.RefreshIdleFocus();
    }

    void ShowTip(string text)
    {
        button.Child("Tip").Active = text != "";
        if (text != "") button.Get<Text>("Tip/Text").Value = LocalizationMgr.Get(text);
    }

    void ClickFightCard()
    {
        if (advice != null) Advise(null);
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

    /// <summary>Hides a drawn soldier on the board until he has flown there.</summary>
    void Expect(int posId)
    {
        FormationGameData.I.GetMatrixByPosId(posId)?.SetActive(false);
        TerrainMgr.I.RefreshIdleFocus();
        if (!posIdList.Contains(posId)) posIdList.Add(posId);
    }

    void Fly(int posId)
    {
        var spark = BoardEffects.InstantiateEffect(Spark, effRoot.Transform, takeOffPlace, new Vector3(SparkScale));
        if (spark == null)
        {
            D.Error($"missing particle {Spark}");
            Land(posId);
            return;
        }

        flights[spark] = posId;
        spark.GetOrAdd<UIBaseSetOrder>().InitCanvas(effRoot.FindAbove<Canvas>());
        var flight = spark.Get<PlayParabolaAnimation>();
        flight.SetDuration(FlightSeconds);
        if (TerrainMgr.I.GetPhalanx(posId) != null) Bend(flight);

        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsThrow);
        flight.BeginPlay(spark.Transform.Position, GoalOf(posId), onComplete: () =>
        {
            flights.Remove(spark);
            spark.Destroy();
            Land(posId);
            if (flights.Count == 0) Window.Advice.OnDrawnLanded();
        });
    }

    /// <summary>Bends a flight to the board at random, so that the soldiers take different ways.</summary>
    static void Bend(PlayParabolaAnimation flight)
    {
        flight.IsXRandom = true;
        flight.MaxOffsetX = 5;
        flight.OffsetY = 7;
    }

    /// <summary>A cell of the board, or the button of the bag.</summary>
    Vector3 GoalOf(int posId)
    {
        if (TerrainMgr.I.GetPhalanx(posId) is not { } tile) return UIHelper.CenterOf(bagButton);

        var marker = effRoot.Get<RectTransform>("pos");
        marker.AnchoredPosition = UIHelper.WordToScenePoint(effRoot.RectTransform, tile.root.Transform.Position);
        return marker.Position;
    }

    void Land(int posId)
    {
        if (posId == Bag) return;

        BoardEffects.PlayOnCell("map_compose_zhanchang", posId);
        GameAudio.PlayAudioInQ5R8(AudioID.BattlePrepareTroopsDrop);
        Reveal(posId);
        BoardFeedback.Land(posId);
        TryShowMergeSoldierHint();
    }
}
