/*
 * Handles console commands that search the map, change an alliance's buildings and membership, or
 * move the throne battle to another status. Run parses the arguments in its guards and returns
 * null if the word, the argument count or a number doesn't fit. Unlike "throne", the building
 * commands have no player id after the word, so their arguments begin at the second element. The
 * work is left to the land and alliance features, and the answer carries their result, such as a
 * place or a building's id.
 */
using static LocalServer.ConsoleFeature;

namespace LocalServer;

/// <summary>Console commands for the world map, and for the alliances that fight over its land.</summary>
sealed class LandCommandsFeature(
    TableSet tables, AllianceBookFeature book, AllianceFeature alliances, EraFeature eras, AllianceLandFeature buildings,
    AllianceLandCourseFeature course, LandFeature land, GroundFeature ground, ThroneBattleFeature throne)
{
    const int DaysAsMember = 8;

    /// <inheritdoc cref="GrowthCommandsFeature.Run"/>
    public GMAck? Run(Player player, List<string> args) => args switch
    {
        ["testrandom", _] => FindPlace(player),
        ["resetUnionJoinTime", _] => BackdateMembership(player),
        ["buildfort", var alliance, var row, var isFinished, var x, var z]
            when long.TryParse(alliance, out long owner) && int.TryParse(row, out int kind) && ParseCoord(x, z) is { } place =>
            Build(player, owner, kind, place, isFinished == "1"),
        ["delfort", var text] when long.TryParse(text, out long id) =>
            course.Remove(player, id) ? Done($"{id}") : Refusal("It no longer exists."),
        ["isManorActive", var x, var z, var alliance] when long.TryParse(alliance, out long owner) && ParseCoord(x, z) is { } place =>
            Done(land.IsEffective(owner, place) ? "yes" : "no"),
        ["throne", _, var text] when int.TryParse(text, out int status) && Enum.IsDefined((ThroneActStatus)status) && status > 0 =>
            SetThroneStatus(player, (ThroneActStatus)status),
        _ => null,
    };

    /// <summary>The client moves the camera to the place in the answer.</summary>
    GMAck FindPlace(Player player)
    {
        // Draws whole fields and scales them by 1000, so field 512 becomes coordinate 512000. If
        // the search finds no free place, the answer is this random target itself.
        var target = new Coord { X = RandomCoordinate(), Z = RandomCoordinate() };
        var place = ground.FindFreeNear(target, FreeGround.CityRadius, _ => true) ?? target;
        return Done($"{place.X},{place.Z}");

        int RandomCoordinate() => player.Random.Next(FreeGround.FieldStart, FreeGround.FieldEnd) * 1000;
    }

    GMAck BackdateMembership(Player player)
    {
        if (book.OpenAllianceOf(player.Id) is not { } alliance) return Refusal("You have no alliance.");

        // The join time is in Unix milliseconds. It has to change before the two notices below,
        // which tell the alliance and then send the player a freshly built task list.
        alliance.Find(player.Id)!.Since = player.Now.AddDays(-DaysAsMember).ToUnixTimeMilliseconds();
        alliances.Notify(alliance);
        player.Send(eras.Describe(player, new()));
        return Done($"{DaysAsMember} days");
    }

    /// <summary>
    /// The target is a wish: the building feature may find no room near it and return null, which
    /// becomes a refusal.
    /// </summary>
    GMAck Build(Player player, long allianceId, int rowId, Coord target, bool isFinished)
    {
        if (book.Find(allianceId) is not { } alliance) return Refusal($"There is no alliance {allianceId}.");
        if (tables.Find<CUnionTerritory>(rowId) is not { } row)
            return Refusal($"There is no building {rowId}, or the alliance already has all its flags.");

        return buildings.Set(player, alliance, row, target, isFinished) is { } built
            ? Done($"{built.Id}")
            : Refusal("There is no free space nearby.");
    }

    /// <summary>
    /// Run has already checked that the status is a defined value above zero.
    /// </summary>
    GMAck SetThroneStatus(Player player, ThroneActStatus status)
    {
        throne.GoTo(player, status);
        return Done($"{status}");
    }

    /// <summary>
    /// Null unless both numbers parse, which makes the guard in Run fail. The values are used
    /// unscaled.
    /// </summary>
    static Coord? ParseCoord(string x, string z) =>
        int.TryParse(x, out int right) && int.TryParse(z, out int up) ? new() { X = right, Z = up } : null;
}
