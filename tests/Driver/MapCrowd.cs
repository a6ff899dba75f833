using Common;
using cspb;
using LocalServer;
using Logic;
using ProtoBuf;
using Render;

namespace Testing;

/// <summary>
/// Troops of other players around the player's city, more than any server would have there. They march, fight monsters and leave. Only the
/// client receives them, in the server's own messages.
/// </summary>
sealed class MapCrowd(PlayDriver game)
{
    const int Row = 10;
    const long FirstTroopId = 900_000_000_000, FirstBandId = FirstTroopId + 1_000_000, Health = 1000;

    static readonly Vector2 gap = new(5, 9);

    readonly Vector3 middle = LPlayer.I.GetMainCityPosition();
    readonly List<EntityInfo> troops = [], bands = [];
    readonly List<WeakReference> gone = [];
    long last;

    /// <summary>The number of entities and models that have left but are still referenced somewhere.</summary>
    public int Remembered
    {
        get
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            GC.Collect();
            return gone.Count(thing => thing.IsAlive);
        }
    }

    /// <summary>Adds troops that march a short way for the given number of seconds.</summary>
    public void SendTroops(int count, float seconds)
    {
        var order = new MarchOrder(MarchActAttack, 0, new());
        var model = game.Feature<MarchViewFeature>()
            .Record(game.Player, new March { Order = order, Way = Way.Standing(game.Player.City.Place!, 0) });
        for (int i = 0; i < count; i++)
        {
            var end = PositionOf(i);
            var way = new Way(end.Moved(0, -5), end, GameTime.Time, GameTime.Time + (long)(1000 * seconds));
            troops.Add(new()
            {
                ID = FirstTroopId + ++last,
                type = model.type,
                owner = new() { type = OwnerTypePlayerOwner, ID = -last, name = $"Marcher {last}" },
                position = new() { position = end, move = MarchViewFeature.MoveOf(way, order) },
                property = new() { troop = model.property.troop.Copy() },
            });
        }

        Tell(troops);
    }

    /// <summary>Lets each of the first troops fight a band of monsters.</summary>
    public void Fight(int count)
    {
        var wild = game.Feature<WildFeature>();
        for (int i = 0; i < count; i++)
        {
            var thing = new WildThing(
                FirstBandId + troops[i].ID, PositionOf(i).Moved(3, 0), wild.Bands[0].Id, Level: 1, Deadline: long.MaxValue);
            var band = wild.Record(thing with { Visitor = new(game.Player.Id, troops[i].ID) });
            troops[i].property.troop.battleInfo = new() { inBattle = true, target = band.ID };
            troops[i].position = new() { position = PositionOf(i) };
            bands.Add(band);
        }

        Tell(bands);
        Tell(troops);
    }

    /// <summary>Sends the hits of one second from all fights.</summary>
    public void SendBattleFrame()
    {
        var blows = bands.SelectMany((band, i) => MapBattleViewFeature.Blow(troops[i].ID, band.ID, 10, Health, Health)
            .Concat(MapBattleViewFeature.Blow(band.ID, troops[i].ID, 10, Health, Health)));
        MessageMgr.Notify(typeof(BattleFrameV2Ntf), new BattleFrameV2Ntf { timestamp = GameTime.Time, blogs = [.. blows] });
    }

    /// <summary>Ends all fights with a victory, and removes troops and monsters.</summary>
    public void Leave()
    {
        for (int i = 0; i < bands.Count; i++)
        {
            MessageMgr.Notify(typeof(BattleResultNtf), new BattleResultNtf
            {
                atkID = troops[i].ID, defID = bands[i].ID, atkResult = BattleResultWin,
                defResult = BattleResultDead, timestamp = GameTime.Time,
            });
        }

        foreach (var entity in bands.Concat(troops))
        {
            gone.Add(new(entity));
            if (RMapEntityManager.I.GetEntity(entity.ID) is { } shown) gone.Add(new(shown));
        }

        MessageMgr.Notify(typeof(DelEntitiesNtf), new DelEntitiesNtf { ids = [.. bands.Concat(troops).Select(entity => entity.ID)] });
        bands.Clear();
        troops.Clear();
    }

    static void Tell(List<EntityInfo> entities) => MessageMgr.Notify(typeof(EntitiesNtf), new EntitiesNtf { entities = [.. entities] });

    /// <summary>Returns positions in rows around the city.</summary>
    Coord PositionOf(int number) => new()
    {
        X = (int)(1000 * (middle.X + (number % Row - Row / 2) * gap.X)),
        Z = (int)(1000 * (middle.Z + (number / Row - 3) * gap.Y)),
    };
}
