namespace Render;

/// <summary>
/// Debug option for designing soldiers. Instead of the whole troop, only one kind of its soldiers attacks one kind in the other troop.
/// Rings mark both.
/// </summary>
public static class TroopDebug
{
    const string Ring = "Assets/q5/Res/Effect/template/Selected_ring.template";
    const float RingSeconds = .9f, RingSize = .45f;

    /// <summary>The normal handler for attacks, stored while the option is on; null while it is off.</summary>
    static Action<List<BLogArg>>? usual;

    public static bool IsOn => usual != null;

    public static void Switch()
    {
        const BlogType blows = BlogType.BlogTypeT2TSkill;
        if (usual != null)
        {
            BattleLogHandlers.RegisterHandler(blows, usual);
            usual = null;
            return;
        }

        usual = BattleLogHandlers.GetHandler(blows);
        BattleLogHandlers.RegisterHandler(blows, Play);
    }

    static void Play(List<BLogArg> args)
    {
        // Plain attacks are logged as a skill with the id 0.
        bool isPlayed = args is [{ i32v: 0 }, { i32v: 0 }, var striker, var struck, ..] && AttackWithOneKind(striker.i64v, struck.i64v);
        if (!isPlayed) usual!(args);
    }

    /// <returns>False unless both are troops with soldiers.</returns>
    static bool AttackWithOneKind(long striker, long struck)
    {
        if (RMapEntityManager.I.GetEntity(striker) is not EntityTroopBase troop) return false;
        if (RMapEntityManager.I.GetEntity(struck) is not EntityTroopBase opponent) return false;

        int[] own = KindsOf(troop);
        int[] others = KindsOf(opponent);
        if (own.Length == 0 || others.Length == 0) return false;

        int kind = own[Random.Shared.Next(own.Length)];
        int other = others[Random.Shared.Next(others.Length)];
        troop.Attack(kind, opponent.Id, other);
        troop.GetSoldierPositions(kind).ForEach(Mark);
        opponent.GetSoldierPositions(other).ForEach(Mark);
        return true;
    }

    static int[] KindsOf(EntityTroopBase troop) =>
        [.. troop.TroopController.GetAllSoldiers().Where(soldier => !soldier.IsDead).Select(soldier => soldier.SoldierId).Distinct()];

    static void Mark(Vector3 place)
    {
        int ring = EffectMgr.LoadEffect(Ring, place);
        if (EffectMgr.GetEffect(ring).Alive is { } shown)
        {
            // Draw the ring above the ground of a den, which monsters stand on.
            shown.Transform.LocalScale = new(RingSize);
            shown.FindBelow<SpriteRenderer>().Alive?.SortingOrder = 0;
        }

        NTimer.CountDown(RingSeconds, () => EffectMgr.DestroyEffect(ring));
    }
}
