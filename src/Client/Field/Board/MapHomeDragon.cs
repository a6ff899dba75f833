using Game.Sprite;
using static Game.Sprite.SpriteConfig;

namespace Game.Map;

/// <summary>The nest at the home: an egg that moves now and then, or the player's dragon once it has hatched.</summary>
public sealed class MapHomeDragon : Component
{
    const string Idle = "idle";
    const string Touched = "click";
    const string Cracking = "fracture";

    // Time from the start of each animation to the next idle one.
    const float IdleSeconds = 8.5f;
    const float TouchSeconds = 5;
    const float FractureSeconds = 3;

    public Animation eggSkin;
    public SceneObject whole, cracked, hatched;

    /// <summary>The dragon's position.</summary>
    public Transform dragonCityPoint;

    TDragon? dragon;
    float nextIdleTime;

    /// <summary>Whether the home has no health left.</summary>
    bool isHomeDestroyed;

    /// <summary>Whether a monster has just reached the home.</summary>
    bool isHomeHit;

    /// <summary>Adds the dragon to the field if it has hatched. Revives it, unless the home has no health left.</summary>
    public void ActiveDragon()
    {
        InitModel();
        if (!isHomeDestroyed && dragon is { Data.IsDie: true }) dragon.Reset(dragonCityPoint.Position);
    }

    /// <summary>Updates the dragon's attributes, which depend on its level and the speed of the field.</summary>
    public void UpdateDragon()
    {
        if (dragon == null) return;

        SpritePropUtils.UpdateDragonDate(dragon.Data, DragonData.I.mDragonInfo.ConfigData);
        dragon.UpdateSpeed();
    }

    public void ResetDragon() => dragon?.FightComp.Reset();

    /// <param name="isCracked">Whether the home has no health left, which also knocks out the dragon.</param>
    public void ShowEgg(bool isCracked)
    {
        isHomeDestroyed = isCracked;
        ShowNest();
        if (isHomeDestroyed) dragon?.StateComp.Die(isKill: true);
    }

    /// <summary>Called when a monster reaches the home. Cracks the egg briefly, or knocks the dragon out until the next level.</summary>
    public void PlayEggFracture()
    {
        Play(Cracking, FractureSeconds);
        isHomeHit = true;
        ShowNest();
        dragon?.StateComp.Die(isKill: true);
    }

    public void PlayEggClick() => Play(Touched, TouchSeconds);

    protected override void OnCreate()
    {
        EventMgr.RegisterEvent(TEventType.DragonDataRefresh, InitModel, this);
        EventMgr.RegisterEvent(TEventType.DragonTechUp, InitModel, this);
    }

    protected override void OnUpdate()
    {
        if (Clock.Time < nextIdleTime) return;

        Play(Idle, IdleSeconds);
        isHomeHit = false;
        ShowNest();
    }

    protected override void OnDestroy()
    {
        EventMgr.UnregisterEvent(this);
        SendDragonAway();
    }

    void ShowNest()
    {
        hatched.Active = dragon != null;
        cracked.Active = dragon == null && (isHomeDestroyed || isHomeHit);
        whole.Active = dragon == null && !cracked.Active;
    }

    void Play(string clip, float restSeconds)
    {
        nextIdleTime = Clock.Time + restSeconds;
        eggSkin.Stop();
        eggSkin.Play(clip);
    }

    /// <summary>Updates the dragon. Creates it again if it needs a different model, such as after hatching or growing.</summary>
    void InitModel()
    {
        var row = DragonData.I.mDragonInfo.ConfigData;
        int model = LSwitchMgr.I.IsFunctionOpen(SwitchConfig.Dragon_InCity) ? row.NeiModelID : 0;
        if (model == (dragon?.Data.ModelId ?? 0))
        {
            UpdateDragon();
            return;
        }

        SendDragonAway();
        if (model != 0)
        {
            var data = new SpriteData(SPRITR_TYPE_DRAGON, row.Id, 0) { ModelId = model };
            SpritePropUtils.UpdateDragonDate(data, row);
            dragon = SpriteManager.I.CreateSprite<TDragon>(data);
            dragon.Reset(dragonCityPoint.Position);
        }

        ShowEgg(isHomeDestroyed);
    }

    void SendDragonAway()
    {
        if (dragon != null) SpriteManager.I.SetIdleSprite(dragon);
        dragon = null;
    }
}
