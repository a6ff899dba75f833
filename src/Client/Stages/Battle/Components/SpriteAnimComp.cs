using Dizi.Game.Sprite;
using static Dizi.Game.Sprite.SpriteAnimStateEnum;
using AnimUtils = Dizi.Game.Utils.AnimUtils;
using DirUtils = Dizi.Game.Utils.DirUtils;

namespace Dizi.Game.Comp;

/// <summary>Controls a unit's animation and the direction that it faces.</summary>
public sealed class SpriteAnimComp : UnitComp
{
    AutoAnimator? animator;
    Transform? shadow;

    /// <summary>Setting this restarts the animation, even if the value is the same.</summary>
    public SpriteAnimStateEnum AnimState
    {
        get;
        set
        {
            field = value == ANIM_SWING && !HasFrames(value) ? ANIM_STAND : value;
            UpdateAnim();
        }
    } = ANIM_STAND;

    public SpriteDirectionEnum AnimDirection
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            UpdateAnim();
        }
    } = SpriteDirectionEnum.NE;

    /// <summary>The direction on the ground that the unit faces.</summary>
    public Vector3 Forward => DirUtils.GetRealForwardDirection(AnimDirection);
    public Vector3 Right => Vector3.Cross(Vector3.UnitY, Forward);

    public bool FreezeFrame
    {
        get;
        set
        {
            field = value;
            animator.Alive?.CanPlay = !value;
        }
    }

    public float FrameRateScale
    {
        get;
        set
        {
            field = value;
            UpdateFrameRateScale();
        }
    } = 1;

    /// <summary>Only applies to the animations of attacks and skills.</summary>
    public float AttackSpeedScale { get; set; } = 1;

    /// <summary>Duration of the current animation in seconds; 0 if the model has none for this state.</summary>
    public float AnimActionTime => HasFrames(AnimState) ? animator!.CurActionTime : 0;

    public void Init(AutoAnimator? modelAnimator, Transform? modelShadow)
    {
        animator = modelAnimator;
        shadow = modelShadow;
        FreezeFrame = false;
        AnimState = ANIM_STAND;
    }

    /// <summary>Turns the unit towards a point in the world.</summary>
    public void Face(Vector3 point) => AnimDirection = DirUtils.GetDirNew(point, owner.WorldPos);

    /// <summary>Tilts the flat figure and its stand, so that they face the camera.</summary>
    public void SetAnimRotation(Vector3 euler)
    {
        animator.Alive?.Transform.LocalEuler = euler;
        shadow.Alive?.LocalEuler = euler;
    }

    public void EnableAnimCurveScale() => animator.Alive?.Pulse();
    public void SetAnimSpriteReached(Action? action) => animator.Alive?.OnAnimSpriteReachEnd(action);
    public void UpdateImmediately() => animator.Alive?.UpdateImmediately();

    bool HasFrames(SpriteAnimStateEnum state) => animator != null && animator.Enabled && animator.HasState(state, AnimDirection);

    void UpdateAnim()
    {
        if (!HasFrames(AnimState)) return;

        UpdateFrameRateScale();
        if (!animator!.IsPulsing)
            animator.Transform.LocalScale = AnimUtils.GetSpriteAnimInfo(AnimState, AnimDirection).scale;
        animator.SwitchState(AnimState, AnimDirection);
    }

    void UpdateFrameRateScale()
    {
        bool isAttacking = AnimState is ANIM_ATTACK or ANIM_SKILL_01;
        animator.Alive?.FrameRateScale = isAttacking ? FrameRateScale * AttackSpeedScale : FrameRateScale;
    }
}
