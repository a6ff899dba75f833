namespace LocalServer;

/// <summary>How players see the cities of players and neighbours on the map.</summary>
sealed class CityViewFeature(
    World world, TableSet tables, NeighbourFeature neighbours, CityFeature cities, CityGarrisonFeature garrisons)
{
    const int DefaultSkin = CityFeature.DefaultSkin;

    /// <summary>Mark of the skins that come from events.</summary>
    const int EventSkinType = 2;

    int[]? eventSkins;

    public void OnLooking(Player player, Looking looking)
    {
        foreach (var neighbour in neighbours.All)
        {
            var side = cities.AreAllied(player, neighbour.Id) ? Side.Ally : Side.Stranger;
            Show(neighbour.Id, side, cities.HomeOf(neighbour), () => Record(neighbour));
        }

        foreach (var (owner, place) in cities.PlayersCities)
        {
            // Clients keep the cities of allies even when these are out of sight, so always include them.
            var side = cities.SideOf(player, owner) == Side.Stranger ? Side.Stranger : Side.Own;
            Show(owner.Id, side, place, () => Record(owner, place));
        }

        void Show(long ownerId, Side side, Coord place, Func<EntityInfo> record)
        {
            if (looking.CanSee(MapIds.CityOf(ownerId), MapUnitPlayerCity, side, place))
                looking.Add(record());
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        long ownerId = MapIds.NumberIn(MapIds.Cities, search.Id);
        if (neighbours.Find(ownerId) is { } neighbour)
            search.Found = Record(neighbour);
        else if (cities.PlayersCities.FirstOrDefault(city => city.Owner.Id == ownerId) is { Owner: { } owner, Place: var place })
            search.Found = Record(owner, place);
    }

    EntityInfo Record(Player player, Coord place)
    {
        var card = cities.CardOf(player);
        return Record(card.Owner, place, card.Level, SkinOf(player));
    }

    EntityInfo Record(Neighbour neighbour) =>
        Record(cities.OwnerOf(neighbour), cities.HomeOf(neighbour), neighbour.CastleAt(world.Now), SkinOf(neighbour));

    /// <summary>
    /// Returns the skin of a player's city on the map. Only event skins are shown there; those of the eras are for the castle inside the
    /// city. Without one, the city's looks depend on its level.
    /// </summary>
    int SkinOf(Player player)
    {
        int worn = player.Sections.Peek<Skins>().City;
        return tables.Find<CR8Sence>(worn) is { Mark: EventSkinType } ? worn : DefaultSkin;
    }

    /// <summary>Returns the skin of a neighbour's city. One neighbour in eight has an event skin.</summary>
    int SkinOf(Neighbour neighbour)
    {
        const int few = 8;
        eventSkins ??= [.. tables.All<CR8Sence>().Where(skin => skin.Mark == EventSkinType).Select(skin => skin.Id)];
        if (neighbour.Number % few != 0 || eventSkins is []) return DefaultSkin;

        return eventSkins[neighbour.Number / few % eventSkins.Length];
    }

    /// <summary>Returns the id of the first line-up that helps to defend a city; 0 if there is none.</summary>
    long HelpingTroopAt(long ownerId, long time)
    {
        if (garrisons.TroopsAt(ownerId).FirstOrDefault() is { March: { } march }) return march.Id;

        return garrisons.AllyOf(ownerId, time) == null ? 0 : ReinforceFeature.TroopIdOfFriend(ownerId);
    }

    EntityInfo Record(OwnerInfo owner, Coord place, int level, int skin)
    {
        var state = cities.StateOf(owner.ID);
        long now = world.NowMilliseconds;
        bool hasShield = state.HasVisibleShield(now);
        return new()
        {
            ID = MapIds.CityOf(owner.ID),
            type = MapUnitPlayerCity,
            owner = owner,
            position = new PositionInfo { position = place },
            property = new PropertyUnion
            {
                mapCity = new MapCityInfo
                {
                    playerID = owner.ID,
                    name = owner.name,
                    level = level,
                    citySkinID = DefaultSkin,
                    r8SkinID = skin,
                    armor = state.ArmorOnMap(now),
                    onShield = hasShield ? state.ShieldEnd : 0,
                    shieldTime = hasShield ? state.ShieldLength : 0,
                    defTroopID = HelpingTroopAt(owner.ID, now),
                    kingWarOfficial = world.Alliances.Peek<ThroneBook>().PostOf(owner.ID),
                },
            },
        };
    }
}
