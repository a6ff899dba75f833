namespace Render;

/// <summary>Plays the log entries of fights on the map: attacks, skills and damage.</summary>
public static class BattleLogHandlers
{
    /// <summary>Styles of damage numbers, for the player's troops and for others.</summary>
    const int OwnDamageStyle = 7, OtherDamageStyle = 6;

    static readonly Dictionary<BlogType, Action<List<BLogArg>>> handlers = new()
    {
        [BlogType.BlogTypeT2TSkill] = T2TSkill,
        [BlogType.BlogTypeRoundOver] = RoundOver,
    };

    /// <summary>Returns the handler for a type of entry; null if there is none.</summary>
    public static Action<List<BLogArg>>? GetHandler(BlogType kind) => handlers.GetValueOrDefault(kind);

    /// <summary>Sets the handler for a type of entry. Replaces an existing one.</summary>
    public static void RegisterHandler(BlogType kind, Action<List<BLogArg>> handler) => handlers[kind] = handler;

    /// <summary>Splits the damage into integers. Any remainder is distributed among the first ones.</summary>
    public static List<int> CapitationDamage(int damage, int count)
    {
        if (damage <= 0 || count <= 0) return [];

        var (share, rest) = Math.DivRem(damage, count);
        return [.. Enumerable.Range(0, count).Select(part => part < rest ? share + 1 : share)];
    }

    /// <summary>Plays a frame of the fights. The total damage of each attacker is shown as a single number, after all attacks.</summary>
    public static void Play(BattleFrameV2Ntf frame)
    {
        OrderedDictionary<long, (long Target, long Damage)> damages = [];
        foreach (var entry in frame.blogs)
        {
            if (GetHandler(entry.typ) is { } play)
                play(entry.args);
            else if (entry.typ == BlogType.BlogTypeTroopDmg)
                AddDamage(damages, entry.args);
        }

        foreach (var (struck, damage) in damages.Values) TroopDmg(struck, damage);
    }

    /// <summary>Adds to the attacker's total damage, which is shown above the first target that was hit.</summary>
    static void AddDamage(OrderedDictionary<long, (long Target, long Damage)> damages, List<BLogArg> args)
    {
        if (args is not [_, var struck, var attacker, var damage, ..]) return;

        var (first, sum) = damages.GetValueOrDefault(attacker.i64v, (struck.i64v, 0));
        damages[attacker.i64v] = (first, sum + damage.i32v);
    }

    static void T2TSkill(List<BLogArg> args)
    {
        if (args is not [var skill, var variant, var attacker, var target, ..]) return;
        if (RMapEntityManager.I.GetEntity(attacker.i64v) is not { } fighter || RMapEntityManager.I.GetEntity(target.i64v) == null) return;

        if (skill.i32v == 0 && variant.i32v == 0)
        {
            fighter.Attack(target.i64v);
            return;
        }

        EventMgr.FireEvent(TEventType.FightUseSkill, attacker.i64v, variant.i32v);
        EventMgr.FireEvent(TEventType.FightSkillHit, target.i64v);
        fighter.CastSkill(skill.i32v, target.i64v);
    }

    static void RoundOver(List<BLogArg> args)
    {
        if (args is [var who, var max, var left, ..])
            EventMgr.FireEvent(TEventType.EntityHpMp, who.i64v, max.i64v, left.i64v);
    }

    static void TroopDmg(long struck, long damage)
    {
        if (damage == 0 || RMapEntityManager.I.GetEntity(struck) is not { } entity) return;

        WndMgr.ShowOrUpdate<HurtFlyText>(new UIHurtFlyTextData
        {
            pos = entity.VisualPosition + new Vector3(Dice.Between(-1, 1), 1, Dice.Between(-1, 1)),
            num = int.CreateSaturating(damage),
            color = entity.EntityInfo is { IsPlayerSelfOwned: true } ? OwnDamageStyle : OtherDamageStyle,
            isMap = true,
        });
    }
}
