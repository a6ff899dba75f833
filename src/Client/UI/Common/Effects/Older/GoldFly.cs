using Common.Cache;

namespace UI;

public sealed class UIGoldFlyData : UIData
{
    /// <summary>Where the coin starts in the level, and where it flies to in the UI.</summary>
    public Vector3 pos, endPos;

    /// <summary>Where the amount appears and where it drops to, both in the UI.</summary>
    public Vector3 _moneyPos, _moneyEndPos;

    public long money;

    /// <summary>The counter, which plays a clip when the coin bounces.</summary>
    public Transform? animObj;
}

/// <summary>Makes a coin won in the level fly to the counter, together with its amount.</summary>
public sealed class GoldFly : SpecialSortingUI
{
    const string GoldFlyKey = "GoldFlyKey", GoldTextKey = "GoldTextKey";

    [PopupField("Root/Active")] RectTransform activeTran;
    [PopupField("Root/Model/ui_add_money_effect")] SceneObject flyGoldModel;
    [PopupField("Root/Model/ui_add_money_Text")] SceneObject goldTextModel;

    public GoldFly() => mSortingOrder = (int)ESortingOrder.FlyRes;

    public override string assetPath => "GoldFly/UIGoldFly";
    public override int PanelId => 12;
    public override int PlanDistance => 300;
    public override bool MissIfPop => true;
    public override int SortingLayer => CustomSortingLayer.SceneEffect;
    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    public void FlyGold(Vector3 pos, long money, Vector3 endPos, Vector3 moneyPos, Vector3 moneyEndPos, Transform? animObj)
    {
        if (!IsShow || animObj == null || PopupManager.I.AnyPopup || FlyingObject.IsOnWorldMap) return;

        var onArrival = FlyingObject.Recycler(PanelId, GoldFlyKey) + (_ => EventMgr.FireEvent(TEventType.ShowMainCoinEffect));
        FlyingObject.Spawn<GoldInfo>(PanelId, GoldFlyKey, flyGoldModel, activeTran)
            .InitHurtInfo(UIHelper.WordToScenePoint(activeTran, pos), endPos, onArrival, animObj);
        FlyingObject.Spawn<GoldTextInfo>(PanelId, GoldTextKey, goldTextModel, activeTran)
            .InitMoneyInfo(money, moneyPos, moneyEndPos, FlyingObject.Recycler(PanelId, GoldTextKey));
    }

    protected override void OnShown()
    {
        if (InitData is UIGoldFlyData data)
            FlyGold(data.pos, data.money, data.endPos, data._moneyPos, data._moneyEndPos, data.animObj);
    }

    protected override void OnHidden(bool isClearAll) => ObjectPoolManager.I.RecyclePanelIdAllCacheObject(PanelId);
}

/// <summary>The coin: it rises, flies to the counter and bounces on it once.</summary>
public sealed class GoldInfo : FlyingObject
{
    const float Size = .85f;
    const string CounterClip = "ui_jinbi_get";

    public void InitHurtInfo(Vector2 pos, Vector3 endPos, Action<SceneObject>? action, Transform? animObj)
    {
        Put(pos, Size * .5f);
        Live(Steps(), action);

        IEnumerator Steps()
        {
            Rise(155, .4f);
            ScaleTo(Size * 1.2f, .7f);
            yield return Wait.Seconds(1.1f);

            ScaleTo(Size * .65f, .45f);
            yield return MoveTo(ToLocal(endPos), .45f);

            Rise(150, .1f);
            ScaleTo(Size * 1.15f, .1f);
            yield return Wait.Seconds(.4f);

            ShakeCounter(animObj);
            ScaleTo(Size, .2f);
            yield return MoveTo(ToLocal(endPos), .25f);
        }
    }

    static void ShakeCounter(Transform? counter)
    {
        var animation = counter.Alive?.SceneObject.Find<Animation>();
        if (animation != null && animation.Find(CounterClip) != null) animation.Play(CounterClip);
    }
}

/// <summary>
/// The amount next to a coin. After a second it appears and is added to the player's gold. It rises, and drops onto the counter.
/// </summary>
public sealed class GoldTextInfo : FlyingObject
{
    public Text moneyText;

    /// <summary>Plays while the amount drops.</summary>
    public Animation _anim;

    public void InitMoneyInfo(long money, Vector3 startPos, Vector3 endPos, Action<SceneObject>? action)
    {
        Put(ToLocal(startPos), 1);
        moneyText.Value = "";
        _anim.Stop();
        SceneObject.GetOrAdd<CanvasGroup>().Alpha = 1;
        Live(Steps(), action);

        // Use a timer, since the amount must be added even if the text is gone by then.
        NTimer.CountDown(1, () => ApplyGold(money));

        IEnumerator Steps()
        {
            yield return Wait.Seconds(1);
            moneyText.Value = $"+{money}";
            yield return Rise(150, .3f);
            yield return Wait.Seconds(.2f);
            _anim.Play();
            yield return Rise(ToLocal(endPos).Y - Transform.LocalPosition.Y, .5f);
        }
    }

    static void ApplyGold(long money)
    {
        CurrencyGameData.I.TotalGold += money;
        CurrencyGameData.I.FlyingCoin -= money;
    }
}
