namespace UI;

public sealed class UITreasureChestFlyData : UIData
{
    /// <summary>Position at which the boss was defeated.</summary>
    public Vector3 pos;

    /// <summary>Number of the chest's look. There is only 1, and no chest is shown for other numbers.</summary>
    public int quality;

    public long count;
}

/// <summary>Animates the chest dropped by a boss, which flies to the chest button of the main screen.</summary>
public sealed class TreasureChestFly : SpecialSortingUI
{
    const float PressSeconds = .1f;

    [PopupField("Root/Active")] RectTransform activeTran;
    [PopupField("Root/Active/BtnBanana")] RectTransform flyTarget;
    [PopupField("Root/Active/BtnBanana/hud_get")] SceneObject hitEffect;
    [PopupField("Root/Model/ui_add_box_effect1")] SceneObject chest;

    NTimer.Timer? timer1;

    public TreasureChestFly() => mSortingOrder = (int)ESortingOrder.FlyRes;

    public override string assetPath => "TreasureChestFly/UITreasureChestFly";
    public override int PanelId => 17;

    /// <summary>Above the chapter screen, which reappears if the player returns from the field during the flight.</summary>
    public override int SortingLayer => CustomSortingLayer.MainUI;

    public override EPopPanelType PopPanelType => EPopPanelType.PopupNoMask;

    public override WindowTraits Traits => WindowTraits.NeverTop | WindowTraits.Uncounted;

    public void FlyBox(UITreasureChestFlyData data)
    {
        if (FlyingObject.IsOnWorldMap) return;

        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_ERROR);
        if (!IsShow || data.quality != 1) return;

        var flying = FlyingObject.Spawn<TreasureChestInfo>(PanelId, chest.Name, chest, activeTran);
        if (UIMainPopup.I is { } hud) flyTarget.Position = hud.TreasurePos;
        flying._endPos = flyTarget.LocalPosition.XY;
        flying.InitHurtInfo(UIHelper.WordToScenePoint(activeTran, data.pos), OnShowChestEnd);
    }

    protected internal override void OnDataUpdated(object? data) => FlyBox((UITreasureChestFlyData)data!);

    protected override void OnShown()
    {
        if (InitData is UITreasureChestFlyData data) FlyBox(data);
    }

    protected override void OnDestroyed() => NTimer.SafeDestroy(ref timer1);

    /// <summary>Plays the impact on the chest button.</summary>
    void OnShowChestEnd(SceneObject arrived)
    {
        FlyingObject.Recycler(PanelId, chest.Name)(arrived);
        if (UIMainPopup.I is not { IsShow: true } hud) return;

        // Hide the effect first, since it plays whenever it is activated.
        hitEffect.Active = false;
        hitEffect.Active = true;
        hud.PlayDiamondEffect();
        hud.PlayBtnBananaScale(ButtonScale.ButtonState.PRESSED);
        NTimer.CountDownNoPool(ref timer1, PressSeconds, () => UIMainPopup.I?.PlayBtnBananaScale(ButtonScale.ButtonState.RELEASE));
    }
}

/// <summary>A chest that stays on the ground for a second, then flies to <see cref="_endPos"/>.</summary>
public sealed class TreasureChestInfo : FlyingObject
{
    public Vector2 _endPos;

    public void InitHurtInfo(Vector2 pos, Action<SceneObject>? action)
    {
        Put(pos, 1.1f);
        Live(Animate(), action);

        IEnumerator Animate()
        {
            yield return MoveTo(_endPos, .5f).Delay(1);
        }
    }
}

/// <summary>A rising number, such as "+1", for arriving chests. The game doesn't show it at present.</summary>
public sealed class TreasureChestTextInfo : FlyingObject
{
    public Text moneyText;
    public Vector2 _startPos, _endPos;

    public void InitMoneyInfo(long money, Action<SceneObject>? action)
    {
        Put(_startPos, 1);
        moneyText.Value = "";
        Live(Animate(), action);

        IEnumerator Animate()
        {
            yield return Wait.Seconds(2);
            moneyText.Value = $"+{money}";
            yield return Rise(_endPos.Y - _startPos.Y, .3f);
            yield return Rise(-50, .5f).Delay(.2f);
            yield return Wait.Seconds(1);
        }
    }
}
