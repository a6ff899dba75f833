using static Logic.GameCurrencyEnum;

namespace UI;

/// <summary>
/// The layer above the popups on which rewards fly. It exists for the whole session. By default, rewards start in the middle of the screen
/// and fly to their <see cref="UsualEnd"/>, but heroes to the hero tab.
/// </summary>
public sealed class UIObjectFly : UIBase
{
    const int maxFlyingCount = 5;

    /// <summary>Seconds between the starts of two flights. The interval is shorter if many are waiting.</summary>
    const float FlightInterval = .133f;

    [PopupField("Root")] Transform flyRoot;
    [PopupField("FlyEndPos")] Transform flyItemEndTrans;
    [PopupField("TopResource/Coin/Layout/Icon")] Transform flyCoinEndTrans;
    [PopupField("TopResource/Diamond/Layout/Icon")] Transform flyDiamondTrans;
    [PopupField("Root/UI_jinbi_03")] SceneObject flyCoinObj;
    [PopupField("Root/ui_baoxiang_zuanshi_loop")] SceneObject flyDiamondObj;
    [PopupField("Root/Item")] SceneObject flyItemObj;
    [PopupField("Root/HeroItemNew")] SceneObject flyHeroItemObj;

    /// <summary>Number of flights per currency from which nothing has arrived yet.</summary>
    readonly Dictionary<GameCurrencyEnum, int> flyingNumDic = [];

    public override string assetPath => "Public/UIObjectFly";
    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted | WindowTraits.StaysUp;
    public override bool SyncLoad => true;
    public override bool UseDefaultUIRoot => false;
    public override bool MissIfPop => true;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;
    public override int SortingLayer => CustomSortingLayer.Dialog;
    public override ESortingOrder SortingOrder => ESortingOrder.CommonTopUi;

    internal static Transform? BagOnHud =>
        UIMgr.GetChild(UIMainPopup.I?.sceneObject, "BagBtn").Alive is { IsActiveInScene: true } bag ? bag.Transform : null;

    static Transform? HeroTab => UIMainPopup.I?.unlockHeroIcon.Alive?.Transform;

    /// <summary>Makes coins or diamonds fly, more of them for larger amounts.</summary>
    public void FlyVmEffect(GameCurrencyEnum currencyEnum, long getAssetCount, Vector3 startPos) =>
        FlyVmEffectLogic(currencyEnum, getAssetCount, startPos, null);

    /// <inheritdoc cref="FlyVmEffect(GameCurrencyEnum, long, Vector3)"/>
    public void FlyVmEffect(GameCurrencyEnum currencyEnum, long getAssetCount, Transform? flyStartTr, Transform? endTrans = null) =>
        FlyVmEffectLogic(currencyEnum, getAssetCount, StartOf(flyStartTr), endTrans);

    /// <summary>Makes a single icon of the currency fly.</summary>
    public void FlyVmEffect(VMData vmData, Vector3 startPos) => FlyPictures(vmData, copies: 1, startPos);

    /// <summary>Makes many icons of the currency fly, regardless of the amount.</summary>
    public void FlyVmEffect(
        VMData vmData, Transform? flyStartTr = null, Transform? endTrans = null, Action? lastItemReachCallBack = null) =>
        FlyPictures(vmData, UIHelper.MaxFlyingCopies, StartOf(flyStartTr), endTrans, lastItemReachCallBack);

    /// <summary>Shows gold as coins, diamonds as diamonds, and any other currency as its icon.</summary>
    public void FlyCurrency(int currencyId, long amount, Transform? flyStartTr)
    {
        if (currencyId == ConfigID.VM_Gold)
            FlyVmEffect(CURRENCY_GOLD, amount, flyStartTr);
        else if (currencyId == ConfigID.VM_Diamond)
            FlyVmEffect(CURRENCY_DIAMOND, amount, flyStartTr);
        else
            FlyVmEffect(new VMData(currencyId, amount), flyStartTr);
    }

    public void FlyItemEffect(ItemData itemData, Vector3 startPos) => FlyItemEffect(itemData, startPos, EndOf(null), BounceBagButton);

    public void FlyItemEffect(ItemData itemData, Vector3 startPos, Vector3 endPos, Action? lastItemReachCallBack = null) =>
        Enqueue(() => UIHelper.Fly(flyItemObj, flyRoot, startPos, endPos, 1, itemData, lastItemReachCallBack: lastItemReachCallBack));

    public void FlyItemEffect(
        ItemData itemData, Transform? flyStartTr = null, Transform? endTrans = null, Action? lastItemReachCallBack = null)
    {
        if (endTrans == null) lastItemReachCallBack += BounceBagButton;
        FlyItemEffect(itemData, StartOf(flyStartTr), EndOf(endTrans), lastItemReachCallBack);
    }

    /// <summary>By default, the hero flies to the hero tab.</summary>
    public void FlyHeroRewardEffect(int heroCfgId, Transform? flyStartTr, Transform? endTrans, Action? lastItemReachCallBack = null)
    {
        var start = StartOf(flyStartTr);
        var end = EndOf(endTrans.Alive ?? HeroTab.Alive);
        Enqueue(() =>
            UIHelper.Fly(flyHeroItemObj, flyRoot, start, end, 1, lastItemReachCallBack: lastItemReachCallBack, heroCfgId: heroCfgId));
    }

    /// <summary>Starts flights one after another, in the order in which they were requested.</summary>
    static void Enqueue(Action flight)
    {
        FrameUtil.Instance.EnqueueWork(TryFly());

        IEnumerator TryFly()
        {
            // Wait for a number of steps instead of a time, since a long queue runs several steps per frame.
            float steps = MathF.Round(FlightInterval / Math.Max(Clock.RealDelta, .001f));
            for (int i = 1; i < steps; i++) yield return null;
            flight();
        }
    }

    /// <summary>Makes the bag's button bounce when something has arrived in the bag.</summary>
    internal static void BounceBagButton()
    {
        if (BagOnHud.Alive is not { } bag) return;

        UIActionMgr.RunAction(bag.SceneObject, UIActionCreator.ButtonReleaseAction(Vector3.One));
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_SHELVE_1);
    }

    static int IdOf(GameCurrencyEnum currency) => currency == CURRENCY_GOLD ? ConfigID.VM_Gold : ConfigID.VM_Diamond;

    /// <summary>An amount of 0 means that it is unknown, and gives the maximum number of copies.</summary>
    static int CopiesFor(GameCurrencyEnum currency, long amount)
    {
        if (amount == 0) return UIHelper.MaxFlyingCopies;

        long copies = currency == CURRENCY_DIAMOND ? Math.Min(amount, 5) : Math.Clamp(amount / 100, 5, 10);
        return (int)copies;
    }

    /// <summary>Makes the counter on the main screen count up and its icon pulsate. Call the result to stop the icon.</summary>
    static Action AnimateCounter(GameCurrencyEnum currency)
    {
        UIMainPopup.I?.ShowRssNumAdd(currency);
        UIMainPopup.I?.SetVMIconAnimationStatus(currency, status: true);
        return () => UIMainPopup.I?.SetVMIconAnimationStatus(currency, status: false);
    }

    /// <summary>Plays the effect and sound of a coin or diamond that has reached its counter.</summary>
    static void Ring(GameCurrencyEnum currency)
    {
        bool isInWindow = TopResourceWidget.FindVisibleIcon(IdOf(currency)).Alive != null;
        if (!isInWindow) UIMainPopup.I?.ShowRssHitEffect(currency);
        GameAudio.PlayAudioInQ5R8(currency == CURRENCY_GOLD ? AudioConst.COIN_FLY : AudioConst.DIAMOND_FLY);
    }

    void FlyPictures(VMData currency, int copies, Vector3 start, Transform? target = null, Action? onLastArrival = null) =>
        FlyCopies(flyItemObj, copies, currency.Cfg?.Id ?? 0, start, target, dress: currency, onLastArrival: onLastArrival);

    /// <summary>Makes coins or diamonds fly. Does nothing if too many flights of that currency haven't arrived yet.</summary>
    void FlyVmEffectLogic(GameCurrencyEnum currency, long amount, Vector3 start, Transform? target)
    {
        int underWay = flyingNumDic.GetValueOrDefault(currency);
        if (!IsLoaded || underWay >= maxFlyingCount) return;

        flyingNumDic[currency] = underWay + 1;
        bool isGold = currency == CURRENCY_GOLD;
        if (!isGold) GameAudio.PlayAudioInQ5R8(AudioConst.DIAMOND_FLY);

        var model = isGold ? flyCoinObj : flyDiamondObj;
        FlyCopies(
            model, CopiesFor(currency, amount), IdOf(currency), start, target, clinks: amount != 0,
            onFirstArrival: () => flyingNumDic[currency]--);
    }

    /// <summary>
    /// Sends copies to a target, by default the <see cref="UsualEnd"/>. On their way there, gold and diamonds make the counter on the main
    /// screen count up, and each arrival makes a sound.
    /// </summary>
    /// <param name="dress">The currency whose icon the copies show; null leaves the model unchanged.</param>
    /// <param name="clinks">Whether copies without such an icon also start with the sound of coins.</param>
    void FlyCopies(
        SceneObject model, int copies, int currency, Vector3 start, Transform? target, VMData? dress = null, bool clinks = false,
        Action? onFirstArrival = null, Action? onLastArrival = null)
    {
        var end = EndOf(target, currency);
        Action? onEachArrival = null;
        if (target == null && TopResourceWidget.CounterOf(currency) is { } counter)
        {
            onEachArrival = () => Ring(counter);
            onLastArrival += AnimateCounter(counter);
        }

        Enqueue(() => UIHelper.Fly(
            model, flyRoot, start, end, copies, vmData: dress, clinks: clinks,
            flyEndCallBack: onFirstArrival, everuItemReachCallBack: onEachArrival, lastItemReachCallBack: onLastArrival));
    }

    Vector3 StartOf(Transform? start) => PositionOf(start.Alive ?? flyRoot);

    /// <param name="currency">0 if it isn't a currency.</param>
    Vector3 EndOf(Transform? end, int currency = 0) => PositionOf(end.Alive ?? UsualEnd(currency));

    /// <summary>
    /// Returns the currency's counter in the visible window or, if there is none, on the main screen. Without a counter, hero experience
    /// goes to the hero tab and everything else to the bag. If those are missing too, returns a fixed place.
    /// </summary>
    Transform? UsualEnd(int currency) => currency switch
    {
        _ when TopResourceWidget.FindVisibleIcon(currency).Alive is { } counter => counter,
        _ when UIMainPopup.I?.Resources.IconOf(currency).Alive is { } counter => counter,
        ConfigID.VM_Gold when UIMainPopup.I == null => flyCoinEndTrans,
        ConfigID.VM_Diamond when UIMainPopup.I == null => flyDiamondTrans,
        ConfigID.VM_HeroExp when HeroTab.Alive is { } heroes => heroes,
        _ => BagOnHud.Alive ?? flyItemEndTrans,
    };

    static Vector3 PositionOf(Transform? node) => node == null ? default : UIHelper.CenterOf(node);
}
