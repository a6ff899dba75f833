namespace cspb;

/// <summary>Which things on the map are the player's own.</summary>
public static class Ownership
{
    extension(EntityInfo entity)
    {
        public bool IsPlayerSelfOwned => entity.owner?.ID == LPlayer.I.PlayerID;
    }

    extension(Rally rally)
    {
        public bool IsOrganizer => rally.troops.FirstOrDefault()?.name == LPlayer.I.PlayerName;
    }
}
