using Dizi.Game.Comp;
using static Dizi.Game.Sprite.SpriteConfig;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi.Game.Sprite;

/// <summary>
/// A unit of the battle: its data, and the components for its movement, fighting and appearance. <see cref="Init"/> sets the data,
/// <see cref="Startup"/> the model, and <see cref="Reset(Vector3, SoliderAreaEnum, bool)"/> the position. All three can be called
/// repeatedly.
/// </summary>
public partial class TActor : SpriteCompController
{
    public TActor()
    {
        StateComp = AddSpriteComp<SpriteStateComp>();
        LoadComp = AddSpriteComp<SpriteLoadComp>();
        AnimComp = AddSpriteComp<SpriteAnimComp>();
        MoveComp = AddSpriteComp<SpriteMoveComp>();
        VisibleComp = AddSpriteComp<SpriteVisibleComp>();
        FightComp = AddSpriteComp<SpriteFightComp>();
        EffectComp = AddSpriteComp<SpriteEffectComp>();
        HpComp = AddHealthBar();
        LoadComp.eventListener += OnLoadEvent;
    }

    public SpriteData Data { get; private set; } = null!;

    public SpriteStateComp StateComp { get; }
    public SpriteLoadComp LoadComp { get; }
    public SpriteAnimComp AnimComp { get; }
    public SpriteMoveComp MoveComp { get; }
    public SpriteVisibleComp VisibleComp { get; }
    public SpriteFightComp FightComp { get; }
    public SpriteEffectComp EffectComp { get; }
    public HealthBarComp HpComp { get; }

    public override Vector3 WorldPos => MoveComp.WorldPos;
    public override float HpRatio => Data.HpRatio;
    public override bool IsOwn => Data.SpriteCamp == SpriteCampEnum.CAMP_SELF;

    /// <summary>Whether the components are connected to a model that matches the data.</summary>
    public bool IsInitDone { get; private set; }

    /// <summary>If false, a model that is loaded for the unit isn't attached to it.</summary>
    public bool IsActive { get; set; }
    public bool IsDestroy { get; private set; }

    /// <summary>
    /// True for magic summons, which units don't attack, but skills can hit. They don't keep their army alive. The table has none.
    /// </summary>
    public bool CantAttacked { get; protected set; }

    /// <summary>True while the unit is on the field and has health left.</summary>
    public bool IsStanding => VisibleComp.Visible && !Data.IsKilled;

    /// <summary>Whether the unit has fallen or been disposed of. It can't be hurt or healed any more, and gets no buffs.</summary>
    public bool IsGone => IsDestroy || Data.IsDie;

    /// <summary>Turns the unit into a new one with this data, even if it was used before.</summary>
    public virtual void Init(SpriteData data)
    {
        Data = data;
        IsInitDone = false;
        IsActive = true;
        StateComp.RemoveMachine();
    }

    public void Startup()
    {
        LoadComp.Load(Data.TemplatePath);

        // If a reused unit already has the right model, there is no event for loading it.
        if (IsActive && !IsInitDone) InitModules(LoadComp.GoChar);
    }

    /// <summary>
    /// Heals the unit and prepares it for a fight, at that position or, with <paramref name="ignoreParamPos"/>, wherever it is.
    /// </summary>
    public void Reset(Vector3 pos, SoliderAreaEnum area, bool ignoreParamPos = false)
    {
        ResetData(area);
        StateComp.Stand();
        EffectComp.Reset();
        FightComp.Reset();
        MoveComp.Reset();
        if (ignoreParamPos)
        {
            MoveComp.Stop();
        }
        else
        {
            MoveComp.InitPosition = pos;
            MoveComp.SetMoveTargetPos(pos, isWarpTargetPos: true);
        }

        HpComp.Reset();
        VisibleComp.VisibleSpriteRender = true;
        VisibleComp.Visible = true;
        FaceOpponents();
        SpriteManager.I.UpdateAreaSprite(Data.SpriteCamp, area, this);
    }

    public void UpdateAnimImmediately() => AnimComp.UpdateImmediately();

    public override void Dispose()
    {
        if (IsDestroy) return;

        IsInitDone = false;
        IsActive = false;
        IsDestroy = true;
        base.Dispose();
        Data?.Dispose();
    }

    protected virtual HealthBarComp AddHealthBar() => AddSpriteComp<SpriteHpComp>();

    protected virtual int FindGrowLevel()
    {
        var owner = Data.SourcePlayerArmyData;
        if (owner.IsFromLevel()) return LevelGameData.I.CityLevel;

        return Data.IsHero ? owner.GetHeroById(Data.HeroID)?.Level ?? Data.GrowLevel : owner.GetPlayerCityLevel();
    }

    void ResetData(SoliderAreaEnum area)
    {
        Data.KillerId = 0;
        Data.IsDie = false;
        Data.IsPrewareNoAttack = false;
        Data.AreaType = area;
        Data.RepelledState = RepelledStateEnum.None;
        Data.GrowLevel = FindGrowLevel();
        Data.SetAttribute(SPRITE_CURR_HP, Data.GetAttribute(SPRITE_MAX_HP));
        Data.SetAttribute(SPRITE_SHOOT_SPEED, Data.ArmyTable.ShootSpeed);
        Data.SetAttribute(SPRITE_ARMOR_BREAK, Data.ArmyTable.ArmorBreak);
        Data.SetAttribute(SPRITE_MOVE_SPEED, Data.ArmyTable.MidSpeed);
    }

    void FaceOpponents() =>
        AnimComp.AnimDirection = Data.SpriteCamp == SpriteCampEnum.CAMP_ENEMY ? SpriteDirectionEnum.SW : SpriteDirectionEnum.NE;
}
