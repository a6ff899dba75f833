namespace LocalServer;

/// <summary>Gives neighbours pictures from those that players can choose as well.</summary>
sealed class NeighbourLooks(TableSet tables)
{
    readonly IReadOnlyList<CPlayerAvatar> avatars = tables.All<CPlayerAvatar>();
    readonly IReadOnlyList<CNationFlag> flags = [.. tables.All<CNationFlag>().Where(row => row.Id != 0)];
    readonly IReadOnlyList<CR8Hero> heroes = [.. tables.All<CR8Hero>().OrderBy(row => row.HeroType).ThenBy(row => row.Id)];

    /// <param name="place">From 0 for the weakest neighbour to 1 for the strongest, who have rarer heroes.</param>
    public UnifyPlayerHead Of(string name, int number, double place) => new()
    {
        name = name,
        avatarCfgID = Pick(avatars, FixedDice.Roll("avatar", number))?.Id ?? 0,
        frame = 1,
        heroID = Pick(heroes, .6 * place + .4 * FixedDice.Roll("hero", number))?.Id ?? 0,
        nationalFlag = FlagOf(name, number)?.Id ?? 0,
    };

    /// <summary>Returns the flag for a neighbour. A Chinese name next to the flag of Japan would be taken as a statement.</summary>
    CNationFlag? FlagOf(string name, int number) =>
        name.Any(PersonName.IsCjk) ? flags.FirstOrDefault(row => row.Country == "CN") : Pick(flags, FixedDice.Roll("flag", number));

    static T? Pick<T>(IReadOnlyList<T> choice, double roll) => choice.ElementAtOrDefault((int)(roll * choice.Count));
}
