using System.Globalization;
using Game.Config;

namespace LocalServer;

/// <summary>A player's favourites: places on the map that they have marked for themselves.</summary>
sealed class MapMarkFeature
{
    const int MaxFavourites = 50;

    public CoordsFavoritesAck List(Player player, CoordsFavoritesReq request) => new() { coords = [.. player.MapMarks.Favourites] };

    /// <summary>The place is in whole units, not in thousandths.</summary>
    [OpensWith("UnlockWorldBtn")]
    public CoordsFavoritesMarkAck Mark(Player player, CoordsFavoritesMarkReq request)
    {
        var marks = player.MapMarks;
        var err = CheckMark(marks, request);

        // The same favourite isn't added twice, such as by a double click.
        if (err == ErrCodeSuccess && !marks.Favourites.Exists(mark => IsSame(mark, request)))
        {
            marks.Favourites.Add(new()
            {
                id = MapIds.Favourites + ++marks.LastId,
                coord = request.coord,
                typ = request.typ,
                desc = request.desc,
            });
        }

        return new() { err = err, coords = [.. marks.Favourites] };
    }

    static ErrCode CheckMark(MapMarks marks, CoordsFavoritesMarkReq request)
    {
        bool isKind = request.typ is >= CoordsTypeSpecial and <= CoordsTypeUnion;
        if (request.coord == null || !isKind || !MapMarks.IsValidText(request.desc)) return ErrCodeWrongParam;
        if (marks.Favourites.Count >= MaxFavourites) return ErrCodePersonalSignReachMaxCount;
        return ErrCodeSuccess;
    }

    public CoordsFavoritesDelAck Delete(Player player, CoordsFavoritesDelReq request)
    {
        var marks = player.MapMarks;
        bool isKnown = marks.Favourites.RemoveAll(mark => mark.id == request.id) > 0;
        return new() { err = isKnown ? ErrCodeSuccess : ErrCodeSignNotExist, coords = [.. marks.Favourites] };
    }

    static bool IsSame(CoordsFav mark, CoordsFavoritesMarkReq request) =>
        (mark.coord.X, mark.coord.Z, mark.typ, mark.desc) == (request.coord.X, request.coord.Z, request.typ, request.desc);
}

sealed class MapMarks
{
    public List<CoordsFav> Favourites { get; } = [];
    public List<Sign> Signs { get; } = [];
    public long LastId { get; set; }

    /// <summary>
    /// Whether a text can be used for a mark or sign. What looks like a single character may consist of several, so there is a limit on
    /// those as well.
    /// </summary>
    public static bool IsValidText(string text)
    {
        const int maxLength = 300;
        return text.Length <= maxLength && new StringInfo(text).LengthInTextElements <= MetaConfig.CoordinateRecordsWordNum;
    }
}

static class MapMarkSection
{
    extension(Player player)
    {
        public MapMarks MapMarks => player.Section<MapMarks>();
    }
}
