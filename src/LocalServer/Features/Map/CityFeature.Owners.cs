namespace LocalServer;

// The owners of cities, and how others see them on the map.
sealed partial class CityFeature
{
    readonly Dictionary<long, CityCard> cards = [];

    public Side SideOf(Player viewer, Player owner)
    {
        if (viewer == owner) return Side.Own;
        return AreAllied(viewer, owner.Id) ? Side.Ally : Side.Stranger;
    }

    /// <param name="personId">Another player or a neighbour.</param>
    public bool AreAllied(Player player, long personId)
    {
        long alliance = alliances.AllianceIdOf(player.Id);
        return alliance != 0 && alliance == alliances.AllianceIdOf(personId);
    }

    public OwnerInfo OwnerOf(Person person) => OwnerOf(person.Info);

    /// <summary>Returns the player as others see them on the map.</summary>
    public OwnerInfo OwnerOf(Player player) => CardOf(player).Owner;

    public OwnerInfo OwnerOf(Neighbour neighbour)
    {
        var alliance = alliances.CardOf(alliances.AllianceIdOf(neighbour.Id));
        return OwnerOf(new UnifyPlayerInfo
        {
            ID = neighbour.Id,
            head = neighbour.Head,
            unionID = alliance?.Id ?? 0,
            unionNickName = alliance?.Tag ?? "",
            unionFlag = alliance?.Flag ?? 0,
        });
    }

    /// <summary>Describing a player takes long, so the result is reused until a file on which it may depend is saved.</summary>
    public CityCard CardOf(Player player)
    {
        int writings = player.Sections.Writings + world.Shared.Writings + world.Alliances.Writings;
        if (cards.TryGetValue(player.Id, out var card) && card.Writings == writings) return card;

        var info = player.Describe().unifyInfo;
        var owner = OwnerOf(info);

        // Once the dragon has a technology, it flies along with the troops. Its looks depend on the level of its last technology.
        var dragon = player.Dragon;
        owner.dragonLevel = dragon.Levels.Count == 0 ? 0 : Math.Max(1, dragon.LevelOf(DragonFeature.LastTech));
        return cards[player.Id] = new CityCard(writings, owner, info.cityLevel);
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

/// <summary>The owner of a city, and the level of its castle.</summary>
/// <param name="Writings">Number of saves at the time when this was created.</param>
sealed record CityCard(int Writings, OwnerInfo Owner, int Level);
