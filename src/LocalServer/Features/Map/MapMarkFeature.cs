using System.Globalization;
using Game.Config;

namespace LocalServer;

/// <summary>Places that a player has marked: favourites for himself, and signs that his alliance can see too.</summary>
sealed class MapMarkFeature(World world, CityFeature cities, AllianceBookFeature book, AllianceFeature alliances)
{
    const int MostFavourites = 50, MostSigns = 100, MostLetters = 300;

    public CoordsFavoritesAck List(Player player, CoordsFavoritesReq request) => new() { coords = [.. player.MapMarks.Favourites] };

    /// <summary>The places of favourites are whole units, unlike all others.</summary>
    [OpensWith("UnlockWorldBtn")]
    public CoordsFavoritesMarkAck Mark(Player player, CoordsFavoritesMarkReq request)
    {
        var marks = player.MapMarks;
        var err = CheckMark(marks, request);

        // The second click of two saves nothing new.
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
        if (request.coord == null || !isKind || !IsText(request.desc)) return ErrCodeWrongParam;
        if (marks.Favourites.Count >= MostFavourites) return ErrCodePersonalSignReachMaxCount;
        return ErrCodeSuccess;
    }

    public CoordsFavoritesDelAck Delete(Player player, CoordsFavoritesDelReq request)
    {
        var marks = player.MapMarks;
        bool isKnown = marks.Favourites.RemoveAll(mark => mark.id == request.id) > 0;
        return new() { err = isKnown ? ErrCodeSuccess : ErrCodeSignNotExist, coords = [.. marks.Favourites] };
    }

    public GetAllSignAck List(Player player, GetAllSignReq request) =>
        new() { signs = [.. player.MapMarks.Signs, .. AllianceSigns(player)] };

    [OpensWith("UnlockWorldBtn")]
    public AddSignAck Add(Player player, AddSignReq request)
    {
        var signs = SignsOf(player, request.category);
        if (signs == null || request.coord == null || !IsText(request.remark)) return ErrCodeWrongParam;
        if (!May(player, request.category, AlliancePermissionEnum.SetMapFlag)) return ErrCodeUnionAuthorityDenied;
        if (signs.Count >= MostSigns) return ErrCodePersonalSignReachMaxCount;

        var sign = new Sign
        {
            ID = ++world.Shared.Get<AlliancesSigns>().LastId,
            CfgID = request.cfgID,
            Coord = request.coord,
            targetType = request.targetType,
            level = request.level,
            category = request.category,
            remark = request.remark,
            signedTs = player.NowMilliseconds,
        };
        signs.Add(sign);
        Tell(player, SignNtfOperationAdd, sign);
        return new();
    }

    public UpdateSignAck Change(Player player, UpdateSignReq request)
    {
        if (!IsText(request.remark) || Find(player, request.ID) is not { } sign) return ErrCodeSignNotExist;
        if (!May(player, sign.category, AlliancePermissionEnum.MapMark)) return ErrCodeUnionAuthorityDenied;

        sign.CfgID = request.cfgID;
        sign.remark = request.remark;
        Tell(player, SignNtfOperationUpdate, sign);
        return new();
    }

    public DeleteSignAck Delete(Player player, DeleteSignReq request)
    {
        if (Find(player, request.ID) is not { } sign) return ErrCodeSignNotExist;
        if (!May(player, sign.category, AlliancePermissionEnum.SetMapFlag)) return ErrCodeUnionAuthorityDenied;

        SignsOf(player, sign.category)!.Remove(sign);
        Tell(player, SignNtfOperationDelete, sign);
        return new();
    }

    /// <summary>Everybody may change his own signs, but those of the alliance only with the right to do so.</summary>
    bool May(Player player, SignCategory category, AlliancePermissionEnum right) =>
        category == SignCategoryPersonal
            || book.FindOf(player.Id) is { } alliance && alliances.Can(alliance, player.Id, right);

    /// <summary>A sign may be made of several letters, but not of any number.</summary>
    static bool IsText(string text) =>
        text.Length <= MostLetters && new StringInfo(text).LengthInTextElements <= MetaConfig.CoordinateRecordsWordNum;

    static bool IsSame(CoordsFav mark, CoordsFavoritesMarkReq wanted) =>
        (mark.coord.X, mark.coord.Z, mark.typ, mark.desc) == (wanted.coord.X, wanted.coord.Z, wanted.typ, wanted.desc);

    Sign? Find(Player player, long id) =>
        player.MapMarks.Signs.Find(sign => sign.ID == id) ?? AllianceSigns(player).Find(sign => sign.ID == id);

    /// <summary>The signs of a category; null for those of an alliance when the player has none.</summary>
    List<Sign>? SignsOf(Player player, SignCategory category) => category switch
    {
        SignCategoryPersonal => player.MapMarks.Signs,
        SignCategoryUnion when cities.OwnerOf(player).unionID is not 0 => AllianceSigns(player),
        _ => null,
    };

    List<Sign> AllianceSigns(Player player)
    {
        long alliance = cities.OwnerOf(player).unionID;
        if (alliance == 0) return [];

        return world.Shared.Get<AlliancesSigns>().ByAlliance.GetOrAdd(alliance);
    }

    void Tell(Player player, SignNtfOperation operation, Sign sign)
    {
        var notice = new SignNtf { operation = operation, sign = sign };
        foreach (var reader in world.Players)
        {
            bool mayRead = reader == player || sign.category != SignCategoryPersonal && cities.AreAllied(player, reader.Id);
            if (mayRead) reader.Send(notice);
        }
    }
}

sealed class MapMarks
{
    public List<CoordsFav> Favourites { get; } = [];
    public List<Sign> Signs { get; } = [];
    public long LastId { get; set; }
}

sealed class AlliancesSigns
{
    public Dictionary<long, List<Sign>> ByAlliance { get; } = [];
    public long LastId { get; set; }
}

static class MapMarkSection
{
    extension(Player player)
    {
        public MapMarks MapMarks => player.Section<MapMarks>();
    }
}
