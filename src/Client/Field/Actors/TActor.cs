using Dizi.Game.Sprite;
using Game.Sprite.Fight;
using static Game.Sprite.SpriteConfig;
using SpriteAnimComp = Dizi.Game.Comp.SpriteAnimComp;
using SpriteCompController = Dizi.Game.Comp.SpriteCompController;
using SpriteVisibleComp = Dizi.Game.Comp.SpriteVisibleComp;

namespace Game.Sprite;

/// <summary>
/// An actor in the merge field. <see cref="SpriteManager"/> creates it or takes it from the pool. <see cref="Startup"/> loads its model,
/// and <see cref="Reset"/> brings it to life at a position. <see cref="Update"/> then runs once per frame.
/// </summary>
public abstract class TActor : SpriteCompController
{
    int loadedModelId;

    protected TActor()
    {
        AnimComp = AddSpriteComp<SpriteAnimComp>();
        VisibleComp = AddSpriteComp<SpriteVisibleComp>();
        MoveComp = new(this);
        StateComp = new(this);
        EffectComp = new(this);
        HitComp = new(this);
        FightComp = NewFightComp();
    }

    public SpriteData Data { get; private set; } = null!;

    public SpriteAnimComp AnimComp { get; }
    public SpriteVisibleComp VisibleComp { get; }
    public SpriteMoveComp MoveComp { get; }
    public SpriteStateComp StateComp { get; }
    public SpriteEffectComp EffectComp { get; }
    public SpriteHitComp HitComp { get; }
    public SpriteFightComp FightComp { get; }

    public override Vector3 WorldPos => tran.Position;
    public override float HpRatio => (float)Data.GetAttribute(SPRITE_CURR_HP) / Math.Max(1, Data.GetAttribute(SPRITE_MAX_HP));
    public override bool IsOwn => !Data.IsEnemy;

    /// <summary>Whether the actor is in the field and not in the pool.</summary>
    public bool IsActive { get; set; }

    public bool IsDestroy { get; private set; }

    /// <summary>Whether the actor is visible and alive.</summary>
    public bool IsStanding => VisibleComp.Visible && !Data.IsDie;

    /// <summary>Where damage numbers appear.</summary>
    public virtual Vector3 HitPoint => WorldPos + new Vector3(0, .8f, 0);

    /// <summary>Tint of the sprite while no hit makes it flash.</summary>
    public Color VisibleColor
    {
        get;
        set
        {
            field = value;
            Figure.Alive?.Color = value;
        }
    } = Color.White;

    public SceneObject? LoadedModel { get; private set; }

    /// <summary>Renders the actor's body.</summary>
    public SpriteRenderer? Figure { get; private set; }

    /// <summary>Motions of the whole model, such as landing, moving, being sold, or the hint for a possible merge.</summary>
    public Animation? Motions { get; private set; }

    protected virtual float ModelScale => 1;

    /// <summary>In world units per second.</summary>
    protected virtual float WalkingSpeed { set => MoveComp.Speed = value; }

    public void Init(SpriteData data)
    {
        Data = data;
        IsActive = true;
    }

    /// <summary>Loads the model, unless it is already loaded.</summary>
    public void Startup()
    {
        if (loadedModelId != Data.ModelId) LoadModel();
        InitModules();
    }

    /// <summary>Brings the actor to life at that position, with full health.</summary>
    public virtual void Reset(Vector3 pos)
    {
        Data.IsDie = false;
        Data.SetAttribute(SPRITE_CURR_HP, Data.GetAttribute(SPRITE_MAX_HP));
        VisibleColor = Color.White;
        EffectComp.Reset();
        VisibleComp.VisibleSpriteRender = true;
        VisibleComp.Visible = true;
        FightComp.Reset();
        MoveComp.Reset(pos);
        StateComp.Stand();
    }

    public virtual void Update(float seconds)
    {
        MoveComp.Update(seconds);
        FightComp.Update(seconds);
        StateComp.Update();
        HitComp.Update(seconds);
    }

    /// <summary>Called when the actor has just died.</summary>
    public abstract void OnFallen(bool isKill);

    /// <summary>Shows the damage of a hit as a rising number.</summary>
    /// <param name="shown">Number to show instead of the damage; 0 to show the damage.</param>
    public void ShowHurtNum(int amount, int color, bool isCrit, int shown)
    {
        int number = shown != 0 ? shown : amount;
        WndMgr.Get<HurtFlyText>()?.ShowHurtNum(HitPoint, Math.Min(number, MetaConfig.TowerMaxDmg), color, isCrit);
    }

    /// <summary>Must be called when a buff, a bonus or the speed of the field has changed how fast the actor walks or attacks.</summary>
    public void UpdateSpeed()
    {
        var buffs = FightComp.BuffData;
        var (frames, attack) = SpritePropUtils.GetFramePace(Data);
        WalkingSpeed = Data.GetUnits(SPRITE_MOVE_SPEED) * buffs.MoveFactor;
        AnimComp.AttackSpeedScale = attack * (1 + buffs.AttackSpeedBuffVal);
        AnimComp.FrameRateScale = frames;
    }

    public void PlayMotion(string clip)
    {
        if (Motions.Alive is not { } motions) return;

        motions.Stop();
        motions.Play(clip);
    }

    /// <summary>Stops any motion and puts the model back in its place.</summary>
    public void StopMotion()
    {
        Motions.Alive?.Stop();
        LoadedModel.Alive?.Transform.ResetLocal();
    }

    public override void Dispose()
    {
        if (IsDestroy) return;

        IsDestroy = true;
        IsActive = false;
        FightComp.Dispose();
        EffectComp.Dispose();
        base.Dispose();
    }

    protected abstract SpriteFightComp NewFightComp();

    protected virtual void InitModules() => FightComp.Init();

    void LoadModel()
    {
        if (LoadedModel != null) LoadedModel.Destroy();

        loadedModelId = Data.ModelId;
        string path = CH<CR8Model>.I(Data.ModelId)?.Str ?? "";
        LoadedModel = Dizi.BattleAssets.Load(path, "SpriteLoadComp Load failed! ").Alive ?? new SceneObject("StandIn");
        LoadedModel.SetParent(sceneObject, keepPlace: false);
        LoadedModel.Transform.ResetLocal();
        LoadedModel.Find<NavAgent>()?.Enabled = false;

        // Scale the actor instead of the model, because the motions animate the model's own scale.
        tran.LocalScale = Vector3.One * ModelScale;

        Motions = LoadedModel.Find<Animation>();
        InitFigure(LoadedModel);
    }

    void InitFigure(SceneObject model)
    {
        var animator = model.Find<AutoAnimator>("Anim");
        if (animator != null)
        {
            animator.Init(isSelf: !Data.IsEnemy);
            ApplyMaterial(animator);
        }

        var shadow = model.FindChild("Shadow");
        AnimComp.Init(animator, shadow.Alive?.Transform);
        AnimComp.SetAnimRotation(MapManager.I.ViewRotation);
        Figure = animator.Alive?.SceneObject.Find<SpriteRenderer>();
        VisibleComp.Init(Figure, shadow.Alive?.Find<SpriteRenderer>(), model.FindChild("Other"));
    }

    /// <summary>Applies the material for the player's own side or for monsters.</summary>
    void ApplyMaterial(AutoAnimator animator)
    {
        var material = Data.IsEnemy ? animator.m_enemyMaterial : animator.m_selfMaterial;
        if (material != null) animator.SceneObject.Get<SpriteRenderer>().Material = material;
    }
}
