using Game.Sprite;
using static Game.Sprite.SpriteAnimStateEnum;
using Formation = Dizi.Game.Sprite;
using Shared = Dizi.Game.Utils.AnimUtils;

namespace Game.Utils;

/// <summary>Animations of actors in the merge field, and their duration.</summary>
public static class AnimUtils
{
    static readonly Dictionary<int, AnimTimeInfo> times = [];

    /// <summary>Converts an animation name from the tables. Unknown names count as an attack.</summary>
    public static SpriteAnimStateEnum GetAnim(string key) => key switch
    {
        "birth" => ANIM_BORN,
        "move" => ANIM_MOVE,
        "idle" => ANIM_STAND,
        "cheer" => ANIM_SWING,
        "skill01" => ANIM_SKILL_01,
        _ => ANIM_ATTACK,
    };

    public static Shared.AnimInfo GetSpriteAnimInfo(SpriteAnimStateEnum animState, SpriteDirectionEnum animDirection) =>
        Shared.GetSpriteAnimInfo((Formation.SpriteAnimStateEnum)animState, (Formation.SpriteDirectionEnum)animDirection);

    /// <summary>Whether to mirror the frames. Figures facing west use the mirrored frames of those facing east.</summary>
    public static bool GetIsFlip(SpriteAnimStateEnum animState, SpriteDirectionEnum animDirection) =>
        GetSpriteAnimInfo(animState, animDirection).scale.X < 0;

    /// <summary>Returns the duration of an actor type's attack animation in seconds, as read from its first model.</summary>
    public static AnimTimeInfo GetAnimTimeInfo(int spriteType, SceneObject model)
    {
        if (times.TryGetValue(spriteType, out var cached)) return cached;

        var animator = model.Get<Formation.AutoAnimator>("Anim");
        var attack = animator.AnimStateClips_Me.SelectMany(state => state.DirClips)
            .FirstOrDefault(facing => facing.Clip is [var first, ..] && first.Name.Contains("_fight_up_"));
        float seconds = (attack?.Clip.Length ?? 0) / (float)animator.m_nFPS;
        return times[spriteType] = new(seconds, seconds);
    }

    public readonly record struct AnimTimeInfo(float commonAttackTime, float skillAttackTime);
}
