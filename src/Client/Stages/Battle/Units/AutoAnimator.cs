using static Dizi.Game.Sprite.SpriteDirectionEnum;
using AnimUtils = Dizi.Game.Utils.AnimUtils;

namespace Dizi.Game.Sprite;

/// <summary>
/// Plays a unit's frames for its state and direction, on the sprite of the same object. A direction without frames uses those of the one
/// that it mirrors or is closest to, so NE and SE are sufficient.
/// </summary>
public sealed class AutoAnimator : Component
{
    public int m_nFPS = 12;
    public Material? m_selfMaterial, m_enemyMaterial;

    /// <summary>The figure's size during a <see cref="Pulse"/>, by the time in seconds.</summary>
    public Curve? m_curveScale;

    /// <summary>Enemies without frames of their own use those of the player's side.</summary>
    public List<AnimStateClip> AnimStateClips_Me = [], AnimStateClips_Enemy = [];

    readonly Dictionary<(SpriteAnimStateEnum, SpriteDirectionEnum), Picture[]> clips = [];
    SpriteRenderer sprite = null!;
    Picture[] frames = [];
    Action? onEnd;
    int index;
    float elapsed;
    float? pulseTime;
    bool staysDown;

    /// <summary>If false, the current frame stays visible.</summary>
    public bool CanPlay { get; set; } = true;
    public float FrameRateScale { get; set; } = 1;

    /// <summary>Duration of the current animation in seconds.</summary>
    public float CurActionTime => frames.Length / (m_nFPS * FrameRateScale);
    public bool IsPulsing => pulseTime != null;

    public void Init(bool isSelf)
    {
        sprite = SceneObject.Get<SpriteRenderer>();
        clips.Clear();
        var states = isSelf || AnimStateClips_Enemy.Count == 0 ? AnimStateClips_Me : AnimStateClips_Enemy;
        foreach (var state in states)
            foreach (var direction in state.DirClips) clips[(state.State, direction.Dir)] = direction.Clip;

        foreach (var clip in clips.Values)
            foreach (var frame in clip) frame.PrepareForWorld();

        SwitchState(SpriteAnimStateEnum.ANIM_STAND, N);
    }

    public bool HasState(SpriteAnimStateEnum state, SpriteDirectionEnum direction) => FramesOf(state, direction).Length > 0;

    /// <summary>Starts with the first frame. If there are no frames, the picture doesn't change.</summary>
    public void SwitchState(SpriteAnimStateEnum state, SpriteDirectionEnum direction)
    {
        frames = FramesOf(state, direction);
        elapsed = 0;
        staysDown = state == SpriteAnimStateEnum.ANIM_DIE;
        if (frames.Length > 0)
            Show(0);
        else
            BattleAssets.Report($" 动画信息出错，找不到 {state}  {direction}  方向的动画 ");
    }

    /// <summary>Immediately shows the next frame.</summary>
    public void UpdateImmediately()
    {
        if (frames.Length > 0) Show((index + 1) % frames.Length);
    }

    /// <summary>Sets a callback for the end of the last frame. It isn't called when the unit has fallen. Null removes it.</summary>
    public void OnAnimSpriteReachEnd(Action? action) => onEnd = action;

    /// <summary>Briefly changes the figure's size, as defined by <see cref="m_curveScale"/>.</summary>
    public void Pulse() => pulseTime = m_curveScale == null ? null : 0;

    protected override void OnUpdate()
    {
        if (!CanPlay) return;

        UpdatePulse();

        float frameTime = 1f / m_nFPS;
        elapsed += Clock.Delta * FrameRateScale;
        if (elapsed < frameTime) return;

        elapsed -= frameTime;
        bool isAtEnd = index == frames.Length - 1;
        if (isAtEnd)
        {
            if (staysDown) return;
            onEnd?.Invoke();
        }

        UpdateImmediately();
    }

    void UpdatePulse()
    {
        if (pulseTime is not { } time) return;

        pulseTime = time < m_curveScale!.End ? time + Clock.Delta : null;
        float size = IsPulsing ? m_curveScale.At(time) : 1;
        Transform.LocalScale = new(float.CopySign(size, Transform.LocalScale.X), size, size);
    }

    void Show(int frame)
    {
        index = frame;
        if (CanPlay) sprite.Picture = frames[frame];
    }

    Picture[] FramesOf(SpriteAnimStateEnum state, SpriteDirectionEnum direction) =>
        clips.GetValueOrDefault((state, direction))
        ?? clips.GetValueOrDefault((state, AnimUtils.Drawn(direction)))
        ?? clips.GetValueOrDefault((state, direction is N or NE or NW ? NE : SE))
        ?? [];
}

public sealed class AnimStateClip
{
    public SpriteAnimStateEnum State;
    public List<AnimDirClip> DirClips = [];
}

public sealed class AnimDirClip
{
    public SpriteDirectionEnum Dir;
    public Picture[] Clip = [];
}
