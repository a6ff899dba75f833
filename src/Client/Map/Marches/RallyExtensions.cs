namespace cspb;

/// <summary>Extends rallies with the player's role in them.</summary>
public static class RallyExtensions
{
    static LPlayer Me => LPlayer.I;

    extension(Rally rally)
    {
        /// <summary>Compares names, whereas <c>IsPlayerSelf</c> compares ids.</summary>
        public bool IsOrganizer => rally.Leader != null && rally.LeaderName == Me.PlayerName;

        public bool IsPlayerSelf => rally.Leader?.IsPlayerSelf == true;

        /// <summary>Also true for the organiser.</summary>
        public bool IsPlayerSelfJoined => rally.troops.Exists(troop => troop.IsPlayerSelf);

        /// <summary>Whether it is too late to join.</summary>
        public bool IsClosed => rally.rallyState > RallyStateReady;

        /// <summary>Whether the rally defends a uranium convoy, or its target is a uranium tile. The game has neither.</summary>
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
