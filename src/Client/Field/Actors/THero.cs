using Game.Fight.Skill;
using Game.Sprite.Fight;
using static Game.Sprite.SpriteConfig;

namespace Game.Sprite;

/// <summary>Why a hero stands: waiting at their own position, dragged by the player, dead, or looking for the next enemy.</summary>
public enum HeroIdleEnum { Awake, Drag, Die, FindTarget }

/// <summary>A hero who fights monsters in the merge field. A dead hero rests until the next level.</summary>
public sealed class THero : TMortal
{
    /// <summary>Tint of a resting hero.</summary>
    static readonly Color dimmed = Color.White with { A = .4f };

    readonly HeroIdleState idle;
    readonly HeroMoveState move;
    readonly HeroAttackState skill;
    readonly HeroDieState die;

    public THero()
    {
        NavMoveComp = new(this);
        idle = new(this);
        move = new(this);
        skill = new(this);
        die = new(this);
    }

    public NavMeshMoveComp NavMoveComp { get; }

    public CR8Hero Row => CH<CR8Hero>.I(Data.SpriteId)!;

    public new SpriteHeroFightComp FightComp => (SpriteHeroFightComp)base.FightComp;

    /// <summary>Where the player last dropped the hero, or else the position of the hero's slot.</summary>
    public Vector3 Home => FightHeroData.I.GetHeroBornPos(Data.SpriteId);

    /// <summary>Whether the hero is using the active skill.</summary>
    public bool IsActiveSkill => StateComp.CurrState == skill;

    public bool IsHunting => StateComp.CurrState == move;

    public override Vector3 HitPoint => WorldPos + new Vector3(0, 1.1f, 0);

    protected override float ModelScale => Row.InnerScale > 0 ? Row.InnerScale : 1;

    /// <summary>Whether the hero can fight now.</summary>
    public bool IsFree
    {
        get
        {
            bool isCasting = IsActiveSkill && skill.LocksPosition;
            return !Data.IsDie && !isCasting && !IsDragged && !FightComp.BuffData.IsStunned;
        }
    }

    /// <summary>Whether the player is dragging the hero.</summary>
    public bool IsDragged => MapManager.I.Operation?.Heroes.DragingActor == this;

    public override void Reset(Vector3 pos)
    {
        base.Reset(pos);
        NavMoveComp.SetMoveTargetPos(pos, warp: true);
        AnimComp.AnimDirection = Dizi.Game.Sprite.SpriteDirectionEnum.S;
        HeroIdle(HeroIdleEnum.Awake);
    }

    public void HeroIdle(HeroIdleEnum reason) => StateComp.SwitchState(idle.With(reason));

    public void HeroMove(TActor target) => StateComp.SwitchState(move.With(target));

    /// <summary>Uses the active skill. If it needs a target and there is none, only the skill's summons appear.</summary>
    /// <param name="centerPoint">The position to use it at, for skills that need one.</param>
    public void UseActiveSkill(Vector3 centerPoint)
    {
        if (Data.IsDie || IsActiveSkill) return;
        if (FightComp.SkillData.GetSkills(SkillTriggerModeEnum.Active) is not [var active, ..]) return;

        var row = active.Row;
        bool needsTarget = row.GetTarget == 1;
        bool isCastAtPlace = row.TargetPos == 1;
        SkillUtils.NewTriggerSummon(this, row);

        var target = needsTarget ? SkillUtils.GetTarget(this) : null;
        if (needsTarget && target == null) return;

        if (target != null) AnimComp.Face(target.WorldPos);
        if (row.StateDurationTime > 0) StateComp.SwitchState(skill.With(row));
        if (isCastAtPlace)
            active.TriggerCastBuffByCall(centerPoint);
        else
            active.Trigger(target);
    }

    /// <summary>Plays the landing animation, with a puff of dust.</summary>
    public void PlayEffectAnim()
    {
        PlayMotion("soldier_bron");
        Effect.EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_SOLDIER_BRON).PlayEffect(this, WorldPos);
    }

    /// <summary>Makes the hero translucent while resting.</summary>
    public void Dim(bool isResting) => VisibleColor = isResting ? dimmed : Color.White;

    public void SetLevelObjVisible(bool visible)
    {
        LoadedModel.Alive?.FindChild("Level")?.Active = visible;
        UpdateLevelText();
    }

    public void UpdateLevelText() => LoadedModel.Alive?.Find<Text>("Level/Text")?.Value = $"{Data.Level}";

    public void ResetHp()
    {
        Data.SetAttribute(SPRITE_CURR_HP, Data.GetAttribute(SPRITE_MAX_HP));
        hpComp.Reset();
    }

    protected override float WalkingSpeed { set => NavMoveComp.Speed = value; }

    protected override void Fall() => StateComp.SwitchState(die);

    protected override SpriteFightComp NewFightComp() => new SpriteHeroFightComp(this);
}
