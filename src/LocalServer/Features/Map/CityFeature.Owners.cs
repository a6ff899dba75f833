namespace LocalServer;

// Whose city it is, and how others see him on the map.
sealed partial class CityFeature
{
    readonly Dictionary<long, CityCard> known = [];

    public Side SideOf(Player viewer, Player owner)
    {
        if (viewer == owner) return Side.Own;
        return AreAllied(viewer, owner.Id) ? Side.Ally : Side.Stranger;
    }

    /// <param name="personId">Another player's or a neighbour's.</param>
    public bool AreAllied(Player player, long personId)
    {
        long alliance = alliances.IdOf(player.Id);
        return alliance != 0 && alliance == alliances.IdOf(personId);
    }

    public OwnerInfo OwnerOf(Person person) => OwnerOf(person.Info);

    /// <summary>The player as others see him on the map.</summary>
    public OwnerInfo OwnerOf(Player player) => CardOf(player).Owner;

    public OwnerInfo OwnerOf(Neighbour neighbour)
    {
        var alliance = alliances.CardOf(alliances.IdOf(neighbour.Id));
        return OwnerOf(new UnifyPlayerInfo
        {
            ID = neighbour.Id,
            head = neighbour.Head,
            unionID = alliance?.Id ?? 0,
            unionNickName = alliance?.Tag ?? "",
            unionFlag = alliance?.Flag ?? 0,
        });
    }

    /// <summary>Describing somebody takes long, so it is done only when something was saved since the last time.</summary>
    public CityCard CardOf(Player player)
    {
        int writings = player.Sections.Writings + world.Shared.Writings + world.Alliances.Writings;
        if (known.TryGetValue(player.Id, out var card) && card.Writings == writings) return card;

        var info = player.Describe().unifyInfo;
        var owner = OwnerOf(info);

        // A dragon that has learned something flies along with the troops. Its looks change with its finest technology.
        var dragon = player.Dragon;
        owner.dragonLevel = dragon.Levels.Count == 0 ? 0 : Math.Max(1, dragon.LevelOf(DragonFeature.LastTech));
        return known[player.Id] = new CityCard(writings, owner, info.cityLevel);
    }

    static OwnerInfo OwnerOf(UnifyPlayerInfo info) => new()
    {
        ID = info.ID,
        type = OwnerTypePlayerOwner,
        name = info.head.name,
        nationalFlag = info.head.nationalFlag,
        unionID = info.unionID,
        unionNickName = info.unionNickName,
        unionFlag = info.unionFlag,
        icon = info.head.ToIcon(MailIconType.MailIconPlayerAvatar),
    };
}

/// <summary>Whose city it is, and how high his castle is.</summary>
/// <param name="Writings">How often something had been saved by then.</param>
sealed record CityCard(int Writings, OwnerInfo Owner, int Level);
