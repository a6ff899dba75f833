using Game.Config;

namespace LocalServer;

/// <summary>The walls of a player's city: their condition, repairs, and a new place for a city whose walls have fallen.</summary>
sealed class CityWallFeature(AssetFeature assets, CityFeature cities, CityMoveFeature moves, MapViewFeature map)
{
    public CityDefenseAck Show(Player player, CityDefenseReq request)
    {
        var state = player.City.State;
        return new()
        {
            cityDefense = state.ArmorAt(player.NowMilliseconds),
            recoverTime = state.WholeAt,
            isCombustion = player.Sections.Peek<Siege>().Fights.Count > 0,
        };
    }

    /// <summary>Flags can't be earned or placed.</summary>
    public GetAllCityWallFlagAck ListFlags(Player player, GetAllCityWallFlagReq request) => new();

    /// <inheritdoc cref="ListFlags"/>
    public GetCityWallSlotInfoAck ListFlagSlots(Player player, GetCityWallSlotInfoReq request) => new();

    public CityRepairBuyAck Repair(Player player, CityRepairBuyReq request)
    {
        int full = player.City.State.FullArmor;
        long missing = full - player.City.State.ArmorAt(player.NowMilliseconds);
        if (missing == 0) return ErrcodeCityDefenseIsMax;

        var price = Amount.Diamonds(missing * (long)MetaConfig.CastleDurabilityGemCost);
        if (assets.TryPay(player, price).Fails(out var err)) return err;

        cities.Change(player.Id, state => state with { WholeAt = 0 });
        map.SendUpdates();
        player.Send(new CityDefenseNtf { curValue = full, maxValue = full });
        return new();
    }

    /// <summary>After the walls have fallen, moves the city to another place and restores them.</summary>
    public CityReSetAck Rebuild(Player player, CityReSetReq request)
    {
        if (player.City.Place == null || player.City.State.ArmorAt(player.NowMilliseconds) > 0)
        {
            // The client believes that the walls have fallen, so correct that.
            CityFeature.SendWalls(player);
            return ErrCodeCityIsExist;
        }

        if (cities.FindPlace(player) is not { } place) return ErrCodeRandomCityFail;

        cities.Change(player.Id, state => state with { WholeAt = 0 });
        moves.MoveTo(player, place, TeleportTypeRandom);
        return new() { coord = place };
    }

    public void OnDescribing(Player player, Describing describing)
    {
        var info = describing.Info.unifyInfo;
        var state = player.City.State;
        state.Describe(info, player.NowMilliseconds);
    }
}
