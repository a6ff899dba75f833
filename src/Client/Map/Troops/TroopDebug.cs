namespace Render;

/// <summary>
/// For those who make soldiers: a troop on the map doesn't strike as a whole. Each time one kind of its soldiers strikes one kind of the
/// opponent's, and rings show where both stand.
/// </summary>
public static class TroopDebug
{
    const string Ring = "Assets/q5/Res/Effect/template/Selected_ring.template";
    const float RingSeconds = .9f, RingSize = .45f;

    /// <summary>What usually plays blows. It is kept here while this is on; null while it is off.</summary>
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
        // A blow is a skill without a number.
        bool isPlayed = args is [{ i32v: 0 }, { i32v: 0 }, var striker, var struck, ..] && StrikeWithOneKind(striker.i64v, struck.i64v);
        if (!isPlayed) usual!(args);
    }

    /// <returns>False unless both are troops with soldiers.</returns>
    static bool StrikeWithOneKind(long striker, long struck)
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
            // The ring lies over the ground of a den, on which monsters stand.
            shown.Transform.LocalScale = new(RingSize);
            shown.FindBelow<SpriteRenderer>().Alive?.SortingOrder = 0;
        }

        NTimer.CountDown(RingSeconds, () => EffectMgr.DestroyEffect(ring));
    }
}
