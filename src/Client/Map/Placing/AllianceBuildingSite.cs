namespace Render;

/// <summary>Lets the player choose a position for a building of their alliance, starting with a suitable one.</summary>
public static class AllianceBuildingSite
{
    /// <summary>Opens the map, and lets the player place the building there. Refused to members without the permission to build.</summary>
    /// <param name="leaving">Closes the windows that would cover the map.</param>
    public static void Choose(CUnionTerritory cfg, Action leaving)
    {
        const float arrival = .2f;
        if (CH<CR8Model>.I(cfg.MapAsset) is not { Str: { Length: > 0 } model }) return;

        if (!LAllianceMgr.I.HavePermission(TerritoryUtils.BuildPermissionFor(cfg)))
        {
            FloatTips.FloatKey("Union_territory_build_permission_limit_desc");
            return;
        }

        MainTabs.GoTo(WORLD, () => NTimer.CountDown(arrival, Place), leaving);

        void Place()
        {
            // The player may have gone back at once.
            if (MainTabs.Current == WORLD)
                AllianceBuildingCommonPlacer.Start(FindStartPosition(cfg), cfg.Id, ResourceMgr.LoadSceneObject(model)!);
        }
    }

    /// <summary>
    /// Returns the initial position, which is the middle of the view if that is suitable. Otherwise, searches outwards: for flags, from the
    /// edge of the land around the fortress nearest to the player's city; for other buildings, from the middle of the view.
    /// </summary>
    static Vector3 FindStartPosition(CUnionTerritory cfg)
    {
        var view = RMap.ViewCenter;
        if (IsSuitable(cfg, view)) return view;
        if (cfg.TerritoryType != UnionTerritoryType.Flag) return FindPositionAround(cfg, view, nearest: 0);

        var city = LPlayer.I.GetMainCityPosition();
        var forts = LAllianceTerritoryBuilding.I.Forts.Select(fort => fort.coord.WorldPosition);
        var fort = forts.OrderBy(place => Vector3.Distance(place, city)).FirstOrDefault(view);
        int border = TerritoryUtils.GetRange((int)UnionTerritoryType.Fort) / 2000;
        return FindPositionAround(cfg, fort, border);
    }

    /// <summary>Searches for a suitable position in growing circles. Returns the centre if there is none.</summary>
    static Vector3 FindPositionAround(CUnionTerritory cfg, Vector3 middle, int nearest)
    {
        const int step = 8, farthest = 600, directions = 16;
        for (int distance = nearest; distance < farthest; distance += step)
        {
            for (int direction = 0; direction < directions; direction++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * direction / directions);
                var place = middle + distance * new Vector3(cos, 0, sin);
                if (IsSuitable(cfg, place)) return place;
            }
        }

        return middle;
    }

    static bool IsSuitable(CUnionTerritory cfg, Vector3 place)
    {
        float size = cfg.Size / 1000;
        bool isAtOwnCity = Vector3.Distance(place, LPlayer.I.GetMainCityPosition()) <= size + 2 * FreeGround.CityRadius;
        if (isAtOwnCity || !RMap.IsFreeGround(place, size)) return false;

        int side = cfg.Range / 1000;
        return !MapCollisionManager.I.IsOccupied(place, size) && TerritoryUtils.CanBuild(place, side, side, cfg.TerritoryType);
    }
}
