namespace Render;

/// <summary>
/// For those who make soldiers: a troop on the map doesn't strike as a whole. Each time one kind of its soldiers strikes one kind of the
/// opponent's, and rings show where both stand.
/// </summary>
public static class TroopDebug
{
    const string Ring = "Assets/q5/Res/Effect/template/Selected_ring.template";
    const float RingSeconds = .9f, RingSize = .45f;

    /// <summary>What plays a blow otherwise; null while it does.</summary>
    static Action<List<BLogArg>>? usual;

    public static bool IsOn => usual != null;

    public static void Switch()
    {
        var next = usual ?? Play;
        usual = IsOn ? null : BattleLogHandlers.GetHandler(BlogType.BlogTypeT2TSkill);
        BattleLogHandlers.RegisterHandler(BlogType.BlogTypeT2TSkill, next);
    }

    static void Play(List<BLogArg> args)
    {
        if (args is [{ i32v: 0 }, { i32v: 0 }, var striker, var struck, ..]
            && RMapEntityManager.I.GetEntity(striker.i64v) is EntityTroopBase troop && KindsOf(troop) is [_, ..] own
            && RMapEntityManager.I.GetEntity(struck.i64v) is EntityTroopBase opponent && KindsOf(opponent) is [_, ..] others)
        {
            int kind = own[Random.Shared.Next(own.Length)];
            int other = others[Random.Shared.Next(others.Length)];
            troop.Attack(kind, opponent.Id, other);
            foreach (var place in (List<Vector3>)[.. troop.GetSoldierPositions(kind), .. opponent.GetSoldierPositions(other)])
                Mark(place);
        }
        else
        {
            usual!(args);
        }
    }

    static int[] KindsOf(EntityTroopBase troop) =>
        [.. troop.TroopController.GetAllSoldiers().Where(soldier => !soldier.IsDead).Select(soldier => soldier.SoldierId).Distinct()];

    static void Mark(Vector3 place)
    {
        int ring = EffectMgr.LoadEffect(Ring, place);
        if (EffectMgr.GetEffect(ring).Alive is { } shown)
        {
            // Monsters stand on the ground of their den.
            shown.Transform.LocalScale = new(RingSize);
            shown.FindBelow<SpriteRenderer>().Alive?.SortingOrder = 0;
        }

        NTimer.CountDown(RingSeconds, () => EffectMgr.DestroyEffect(ring));
    }
}
