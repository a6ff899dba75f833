namespace Cfg.G;

/// <summary>Data about fortresses and flags that depends on the player's server and alliance.</summary>
public static class TerritoryRows
{
    extension(CUnionTerritory territory)
    {
        /// <summary>Width of the land that this kind of building claims on the player's server, in thousandths of a world unit.</summary>
        public int Range => TerritoryUtils.GetRange(territory.Type);

        /// <summary>The flag that the player's alliance can build next; null if it has all of them.</summary>
        public static CUnionTerritory? FlagCfg =>
            TableSet.Current.NextFlag(LAllianceTerritoryBuilding.I.Flags.Count(flag => flag.state != FortStateDestroyed));
    }
}
