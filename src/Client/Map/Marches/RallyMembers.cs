namespace cspb;

/// <summary>The player's own part in a rally.</summary>
public static class RallyMembers
{
    static LPlayer Me => LPlayer.I;

    extension(Rally rally)
    {
        /// <summary>Compares names, whereas <c>IsPlayerSelf</c> compares ids.</summary>
        public bool IsOrganizer => rally.Leader != null && rally.LeaderName == Me.PlayerName;

        public bool IsPlayerSelf => rally.Leader?.IsPlayerSelf == true;

        /// <summary>The organizer has joined too.</summary>
        public bool IsPlayerSelfJoined => rally.troops.Exists(troop => troop.IsPlayerSelf);

        /// <summary>Nobody can join any more.</summary>
        public bool IsClosed => rally.rallyState > RallyStateReady;

        /// <summary>Whether the rally defends a uranium convoy, or is on its way to a uranium tile.</summary>
        public bool IsConvoyRally
        {
            get
            {
                if (LMapEntityManager.I.GetEntityInfo(rally.rallyTroopID)?.RallyTroop?.IsDefendConvoy == true) return true;
                if (rally.npcGather is not { } tile) return false;

                var amounts = CH<CNpcGather>.I(tile.NPCfgID)?.GatheringAmount;
                return amounts is [{ Typ: "rss" } yield, ..] && yield.Id == ConfigID.RSS_URANIUM;
            }
        }

        /// <summary>0 when the player has no troop in it.</summary>
        public long GetPlayerSelfTroopId() => rally.troops.Find(troop => troop.name == Me.GetPlayerName())?.troopID ?? 0;
    }

    extension(RallyTroopDetail troop)
    {
        public bool IsPlayerSelf => troop.ownerID == Me.PlayerID;
    }

    extension(RallyTroopInfo rally)
    {
        public EntityInfo? PlayerSelfTroop => rally.troops.Find(troop => troop.IsPlayerSelfOwned);
        public bool ContainsPlayerSelfTroop => rally.PlayerSelfTroop != null;
    }
}

/// <summary>First the rallies that the player could still join, then the joined ones, then their own; each by its beginning.</summary>
public sealed class RallyComparer : IComparer<Rally>
{
    public int Compare(Rally? x, Rally? y) => Key(x!).CompareTo(Key(y!));

    static (int Group, long BeginTime) Key(Rally rally) => (GroupOf(rally), rally.BeginTime);

    static int GroupOf(Rally rally) => rally switch
    {
        { IsOrganizer: true } => 2,
        { IsPlayerSelfJoined: true } => 1,
        _ => 0,
    };
}
