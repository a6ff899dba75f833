using Dizi.Game.Sprite;

namespace UI;

/// <summary>
/// The dragon's first flight, which the player sees when he first comes to its hole. Then he is led into it, to let the dragon learn
/// something if he can.
/// </summary>
[Popup("MainCity/UIMainCityAni", Level = UIWidgetType.WT_Layer)]
public sealed class UIMainCityAni : HistoricPopupLayer
{
    const float EffectSeconds = 1.2f;

    [PopupField("UIMainCityAni")] UIMainCityAnimationEvent flyManage;
    [PopupField("UIMainCityAni/ui_dragon_open")] SceneObject effect;

    public override bool IsSeeThrough => true;

    static string SeenKey => GamePlayerPrefs.GetKey($"DragonHasFlown{LPlayer.I.PlayerID}");

    /// <summary>The dragon has learned nothing yet, and hasn't flown on this device.</summary>
    public static bool IsDue => KeyStore.GetString(SeenKey) == "" && DragonData.I.mDragonInfo.Techs.TrueForAll(tech => tech.Level == 0);

    protected override void OnShown()
    {
        KeyStore.Set(SeenKey, "1");
        effect.Active = false;
        flyManage.StartFly(() =>
        {
            effect.Active = true;
            Tween.Pause(EffectSeconds).OnEnd(LeadIntoTheHole);
        });
    }

    void LeadIntoTheHole()
    {
        if (!IsShow) return;

        Close();
        if (CityNews.InDragonHole())
            UIMainPopup.I?.StartDragonHoleOpenGuide();
        else
            PopupManager.I.ShowLayer<UIDragon>();
    }
}

/// <summary>Lets the dragon fly, grey until it is back. Its clip says where it turns to, and when it has landed.</summary>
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

    /// <summary>Turns the dragon, which looks to the right by itself.</summary>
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
