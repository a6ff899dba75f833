using Dizi.Game.Utils;
using static Dizi.Game.Sprite.SpriteDirectionEnum;
using AnimUtils = Dizi.Game.Utils.AnimUtils;

namespace Dizi.Game.Sprite;

/// <summary>
/// Plays a unit's frames, by state and direction, on the sprite beside it. A direction without frames borrows those of the one it
/// mirrors or leans to, so NE and SE are enough.
/// </summary>
public sealed class AutoAnimator : Component
{
    public int m_nFPS = 12;
    public Material? m_selfMaterial, m_enemyMaterial;

    /// <summary>The size during a <see cref="Pulse"/>, over seconds.</summary>
    public Curve? m_curveScale;

    /// <summary>Enemies without frames of their own use those of the player's side.</summary>
    public List<AnimStateClip> AnimStateClips_Me = [], AnimStateClips_Enemy = [];

    readonly Dictionary<(SpriteAnimStateEnum, SpriteDirectionEnum), Picture[]> clips = [];
    SpriteRenderer sprite = null!;
    Picture[] frames = [];
    Action? reachedEnd;
    int index;
    float elapsed;
    float? pulseTime;
    bool staysDown;

    /// <summary>False holds the frame that is shown.</summary>
    public bool CanPlay { get; set; } = true;
    public float FrameRateScale { get; set; } = 1;

    /// <summary>Seconds that the present frames take.</summary>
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
            foreach (var frame in clip) frame.ExpectInWorld();

        SwitchState(SpriteAnimStateEnum.ANIM_STAND, N);
    }

    public bool HasState(SpriteAnimStateEnum state, SpriteDirectionEnum direction) => FramesOf(state, direction).Length > 0;

    /// <summary>Starts at the first frame. Without frames the picture stays as it is.</summary>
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

    /// <summary>Goes on by one frame now.</summary>
    public void UpdateImmediately()
    {
        if (frames.Length > 0) Show((index + 1) % frames.Length);
    }

    /// <summary>Sets what is called whenever the last frame has been shown for its time, except after a fall. Null calls nothing.</summary>
    public void OnAnimSpriteReachEnd(Action? action) => reachedEnd = action;

    /// <summary>Lets the figure swell along <see cref="m_curveScale"/>.</summary>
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
            reachedEnd?.Invoke();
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
