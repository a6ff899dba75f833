using System.Runtime.CompilerServices;

namespace Public;

public static partial class UIHelper
{
    public const int MaxFlyingCopies = 10;

    const float FlightSeconds = .6f, SingleScatterSeconds = .4f, BurstSeconds = 1;

    /// <summary>In world units. Copies scatter by multiples of this distance.</summary>
    const float ScatterStep = .2f;

    /// <summary>Size at the end of a flight, as a fraction of the size at its start.</summary>
    const float ArrivalScale = .6f;

    /// <summary>Later copies take longer to scatter, so that they don't all arrive at once.</summary>
    static readonly float[] scatterSeconds = [0, .15f, .3f, .6f, .6f, .8f, .8f, .8f, 1, 1];

    static readonly ConditionalWeakTable<SceneObject, UI.ObjectPool<SceneObject>> flyPools = [];

    static UIObjectFly? FlyWindow => WndMgr.GetProxy<UIObjectFly>() is { IsLoaded: true } window ? window : null;

    static bool IsHudShown => UIMainPopup.I?.IsShow == true;

    /// <summary>Plays a burst of sparks, then hides the emitter.</summary>
    public static void Burst(SceneObject effect)
    {
        Tween.KillAll(effect);
        effect.Active = true;
        effect.Get<ParticleSystem>().Stop(clear: true);
        effect.Get<ParticleSystem>().Play();
        Tween.Run(effect, BurstSeconds, _ => { }).OnEnd(() => effect.Active = false);
    }

    /// <summary>
    /// Makes currencies and items fly from the middle of the screen to the main screen, if that is visible. Leaves out soldier and hero
    /// chests.
    /// </summary>
    public static void FlyItems(IEnumerable<TypIDVal> items) => FlyToHud(
        items,
        (window, money) => window.FlyVmEffect(money),
        (window, item, itemClass) =>
        {
            if (itemClass is not ("item_LimitedTreasureSoldier" or "item_LimitedTreasureHero")) window.FlyItemEffect(item);
        });

    /// <summary>
    /// Makes currencies and items fly from a point to the main screen, if that is visible. Shop chests won on the map fly to the chest
    /// button.
    /// </summary>
    public static void FlyItems(IEnumerable<TypIDVal> items, Vector3 pos, bool isWorld = false) => FlyToHud(
        items,
        (window, money) => window.FlyVmEffect(money, pos),
        (window, item, itemClass) =>
        {
            if (isWorld && itemClass == ItemClassDispFolderType.CommonTreasure)
                window.FlyItemEffect(item, pos, UIMainPopup.I!.TreasurePos);
            else
                window.FlyItemEffect(item, pos);
        });

    public static void FlyUnionGiftItems(TypIDVal item, Vector3 startPos, Vector3 endPos)
    {
        if (IsHudShown) FlyWindow?.FlyItemEffect(ItemOf(item), startPos, endPos);
    }

    /// <summary>
    /// Makes rewards fly from the middle of the screen to the main screen, unless another start or end is given. Soldiers and hero items
    /// always fly to the hero tab.
    /// </summary>
    /// <param name="lastItemReachCallBack">Runs once for each reward that arrives, except soldiers and hero items.</param>
    public static void ShowFlyEffect(
        IEnumerable<TypIDVal>? itemInfos, Transform? startTr = null, Transform? endTr = null, Action? lastItemReachCallBack = null)
    {
        if (itemInfos == null || FlyWindow is not { } window) return;

        foreach (var reward in itemInfos)
        {
            if (reward.typ == ConfigID.soldierTyp || ClassOf(reward) == ItemClassDispFolderType.Hero)
                window.FlyItemEffect(ItemOf(reward), startTr, UIMainPopup.I?.unlockHeroIcon.Alive?.Transform);
            else if (ClassOf(reward) != null)
                window.FlyItemEffect(ItemOf(reward), startTr, endTr, lastItemReachCallBack);
            else if (reward.typ == AssetType.HeroReward)
                window.FlyHeroRewardEffect(reward.ID, startTr, endTr, lastItemReachCallBack);
            else if (reward is { typ: AssetType.Vm, val: > 0 })
                window.FlyVmEffect(new VMData(reward.ID, reward.val), startTr, endTr, lastItemReachCallBack);
        }
    }

    /// <summary>
    /// Scatters one to ten copies of a model and sends them to the target. If an item, currency or hero is given, the copies look like
    /// that.
    /// </summary>
    /// <param name="flyEndCallBack">Runs when the first copy arrives.</param>
    /// <param name="clinks">Whether to play the sound of coins even without an item or currency.</param>
    public static void Fly(
        SceneObject? flyObj, Transform? parnetTrans, Vector3 beginPos, Vector3 endPos, int flyCount, ItemData? itemData = null,
        VMData? vmData = null, Action? flyEndCallBack = null, Action? everuItemReachCallBack = null, Action? lastItemReachCallBack = null,
        int heroCfgId = 0, bool clinks = false)
    {
        if (flyObj == null || parnetTrans == null || !parnetTrans.SceneObject.IsActiveInScene)
        {
            // The flight can't be seen, but the callers that are waiting for it must be able to continue.
            flyEndCallBack?.Invoke();
            lastItemReachCallBack?.Invoke();
            return;
        }

        if (itemData != null)
            GameAudio.PlayAudioInQ5R8(AudioConst.ITEM_FLY);
        else if (vmData != null || clinks)
            GameAudio.PlayAudioInQ5R8(AudioConst.COIN_FLY);

        int count = Math.Clamp(flyCount, 1, MaxFlyingCopies);
        int arrived = 0;
        for (int i = 0; i < count; i++)
        {
            float hop = count == 1 ? SingleScatterSeconds : scatterSeconds[i];
            var copy = FlyCopy(flyObj, parnetTrans, beginPos, endPos, hop, FlightSeconds, OnArrived);
            SetPicture(copy, itemData, vmData, heroCfgId);
        }

        void OnArrived()
        {
            if (++arrived == 1) flyEndCallBack?.Invoke();
            everuItemReachCallBack?.Invoke();
            if (arrived == count) lastItemReachCallBack?.Invoke();
        }
    }

    /// <summary>Sends a new copy straight to the target, where it is destroyed.</summary>
    public static void FlyNoPool_line(SceneObject? flyObj, Transform parnetTrans, Vector3 beginPos, Vector3 endPos, Action? callBack = null)
    {
        if (flyObj == null) return;

        var copy = flyObj.Clone(parnetTrans.SceneObject);
        if (flyObj.Transform.Alive is RectTransform model)
            copy.RectTransform.Place(new Placement { At = TextAlign.Center, Width = model.Size.X, Height = model.Size.Y });
        copy.Active = true;
        copy.Transform.Position = beginPos with { Z = parnetTrans.Position.Z };
        Tween.Move(copy.Transform, endPos with { Z = parnetTrans.Position.Z }, FlightSeconds).OnEnd(() =>
        {
            ResourceMgr.Unload(copy);
            callBack?.Invoke();
        });
    }

    /// <summary>Makes a pooled copy move to a random place near the start, and then fly to the target.</summary>
    /// <param name="hop">Duration of the first movement in seconds.</param>
    /// <param name="flight">Duration of the second movement in seconds.</param>
    internal static SceneObject FlyCopy(
        SceneObject model, Transform parent, Vector3 start, Vector3 end, float hop, float flight, Action onArrival)
    {
        var pool = flyPools.GetOrAdd(model, _ => new());
        var copy = pool.Get().Alive ?? model.Clone(parent.SceneObject);
        start.Z = end.Z = parent.Position.Z;
        copy.Active = true;
        copy.Transform.Position = start;
        copy.Transform.LocalScale = model.Transform.LocalScale;

        var scatter = ScatterStep * new Vector3(PseudoRandom.Range(-8, 10), PseudoRandom.Range(0, 8), 0);
        Tween.Move(copy.Transform, start + scatter, hop).Ease(Ease.InOutQuad).OnEnd(Leave);
        return copy;

        void Leave()
        {
            Tween.Scale(copy.Transform, model.Transform.LocalScale * ArrivalScale, flight).Ease(Ease.InQuad);
            Tween.Move(copy.Transform, end, flight).Ease(Ease.InQuad).OnEnd(Land);
        }

        void Land()
        {
            copy.Active = false;
            pool.Release(copy);
            onArrival();
        }
    }

    static void SetPicture(SceneObject copy, ItemData? item, VMData? currency, int heroCfgId)
    {
        if (item != null)
        {
            ShowItem(new ItemNewWidget(copy), item);
        }
        else if (currency?.Cfg != null)
        {
            new ItemNewWidget(copy).SetData(
                new TypIDVal { typ = AssetType.Vm, ID = currency.Cfg.Id }, needTips: false, needCount: false, needBg: false);
        }
        else if (heroCfgId > 0)
        {
            // Leave out the level: the cell would show that of a new hero, but the player may have had this one for a long time.
            UIHeroNewUtils.SetHeroItemData(copy, heroCfgId);
            UIHeroNewUtils.GetHeroItem(copy).SetLevelStr("");
        }
    }

    static void ShowItem(ItemNewWidget cell, ItemData item)
    {
        if (item.ConfigID == ConfigID.UnionGiftKey)
            cell.SetData(unionGiftQuality, ConfigID.UnionGiftKeyIcon, $"{item.Count}");
        else if (item.ConfigID == ConfigID.UnionGiftExp)
            cell.SetData(unionGiftQuality, ConfigID.UnionGiftExpIcon, $"{item.Count}");
        else if (item.Typ == ConfigID.soldierTyp)
            cell.SetData(new TypIDVal { typ = item.Typ, ID = item.ConfigID, val = 1 }, needTips: false);
        else
            cell.SetData(item);
    }

    /// <param name="flyItem">Also gets the item's class.</param>
    static void FlyToHud(
        IEnumerable<TypIDVal> rewards, Action<UIObjectFly, VMData> flyMoney, Action<UIObjectFly, ItemData, string> flyItem)
    {
        if (!IsHudShown || FlyWindow is not { } window) return;

        foreach (var reward in rewards)
        {
            if (reward.typ is AssetType.Rss or AssetType.Vm)
                flyMoney(window, new VMData(reward.ID, reward.val));
            else if (ClassOf(reward) is { } itemClass)
                flyItem(window, ItemOf(reward), itemClass);
        }
    }

    static string? ClassOf(TypIDVal reward) => reward.typ == AssetType.Item ? CH<CItem>.I(reward.ID)?.Class : null;

    static ItemData ItemOf(TypIDVal reward) => new(reward.ID, reward.val, typ: reward.typ);

    public static class ItemClassDispFolderType
    {
        public const string Tech = "item_tech", Hero = "item_hero", CommonTreasure = "item_CommonTreasure";
    }
}
