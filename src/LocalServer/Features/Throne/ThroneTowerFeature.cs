namespace LocalServer;

/// <summary>The towers around the throne. Line-ups can't be sent there.</summary>
sealed class ThroneTowerFeature(TableSet tables)
{
    /// <summary>The first row is the throne itself.</summary>
    IEnumerable<CKingWarBuilding> Towers => tables.All<CKingWarBuilding>().Skip(1);

    public void OnLooking(Player player, Looking looking)
    {
        foreach (var tower in Towers)
        {
            if (looking.CanSee(IdOf(tower), MapUnitThroneTower, Side.Stranger, ThroneLandFeature.PositionOf(tower)))
                looking.Add(Record(tower));
        }
    }

    public void OnSeeking(Player player, SeekingEntity search)
    {
        if (Towers.FirstOrDefault(tower => IdOf(tower) == search.Id) is { } tower) search.Found = Record(tower);
    }

    static long IdOf(CKingWarBuilding tower) => MapIds.Throne + tower.Id;

    static EntityInfo Record(CKingWarBuilding tower) => new()
    {
        ID = IdOf(tower),
        type = MapUnitThroneTower,
        owner = new(),
        position = new PositionInfo { position = ThroneLandFeature.PositionOf(tower) },
        property = new PropertyUnion { throneTower = new ThroneTowerInfo { cfgID = tower.Id, entityID = IdOf(tower) } },
    };
}
