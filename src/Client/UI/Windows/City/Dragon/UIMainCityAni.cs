using Dizi.Game.Sprite;

namespace UI;

/// <summary>
/// The dragon's first flight. Afterwards the dragon's hole opens or, if the player can afford a technology, a guide leads there.
/// </summary>
[Popup("MainCity/UIMainCityAni", Level = UIWidgetType.WT_Layer)]
public sealed class UIMainCityAni : HistoricPopupLayer
{
    const float EffectSeconds = 1.2f;

    [PopupField("UIMainCityAni")] UIMainCityAnimationEvent flyManage;
    [PopupField("UIMainCityAni/ui_dragon_open")] SceneObject effect;

    public override bool IsSeeThrough => true;

    static string SeenKey => GamePlayerPrefs.GetKey($"DragonHasFlown{LPlayer.I.PlayerID}");

    /// <summary>
    /// Whether the first flight should be shown: the dragon has no technology yet, and the flight hasn't been shown on this device.
    /// </summary>
    public static bool IsDue => KeyStore.GetString(SeenKey) == "" && DragonData.I.mDragonInfo.Techs.TrueForAll(tech => tech.Level == 0);

    protected override void OnShown()
    {
        KeyStore.Set(SeenKey, "1");
        effect.Active = false;
        flyManage.StartFly(() =>
        {
            effect.Active = true;
            Tween.Pause(EffectSeconds).OnEnd(OpenDragonHole);
        });
    }

    void OpenDragonHole()
    {
        if (!IsShow) return;

        Close();
        if (CityRedDots.InDragonHole())
            UIMainPopup.I?.StartDragonHoleOpenGuide();
        else
            PopupManager.I.ShowLayer<UIDragon>();
    }
}

/// <summary>
/// Plays the dragon's flight. The dragon's icon is grey until it is back. Events in the clip turn it around and report its landing.
/// </summary>
public sealed class UIMainCityAnimationEvent : Component
{
    public Animation mAnimation;
    public AutoAnimator autoAnimator;
    public Image dragonIcon;

    Action? aniCallBack;

    public void StartFly(Action onEnd)
    {
        aniCallBack = onEnd;
        dragonIcon.Grey = true;
        mAnimation.Play();
    }

    /// <summary>Turns the dragon, whose pictures face right.</summary>
    public void SetDir(SpriteDirectionEnum direction)
    {
        bool isTurned = direction is SpriteDirectionEnum.W or SpriteDirectionEnum.NW or SpriteDirectionEnum.SW;
        dragonIcon.Transform.LocalScale = new(isTurned ? -1 : 1, 1, 1);
    }

    public void FlyEnd()
    {
        dragonIcon.Grey = false;
        var due = aniCallBack;
        aniCallBack = null;
        due?.Invoke();
    }
}
