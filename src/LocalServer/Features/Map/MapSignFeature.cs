using Game.Config;

namespace LocalServer;

/// <summary>Signs on the map: a player's own, and those for their whole alliance. The client has no window for placing them.</summary>
sealed class MapSignFeature(World world, CityFeature cities, AllianceBookFeature book, AllianceFeature alliances)
{
    const int MaxSigns = 100;

    public GetAllSignAck List(Player player, GetAllSignReq request) =>
        new() { signs = [.. player.MapMarks.Signs, .. AlliesSigns(player)] };

    [OpensWith("UnlockWorldBtn")]
    public AddSignAck Add(Player player, AddSignReq request)
    {
        var signs = WritableSigns(player, request.category);
        if (signs == null || request.coord == null || !MapMarks.IsValidText(request.remark)) return ErrCodeWrongParam;
        if (!CanChange(player, request.category, AlliancePermissionEnum.SetMapFlag)) return ErrCodeUnionAuthorityDenied;
        if (signs.Count >= MaxSigns) return ErrCodePersonalSignReachMaxCount;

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
        Notify(player, SignNtfOperationAdd, sign);
        return new();
    }

    public UpdateSignAck Change(Player player, UpdateSignReq request)
    {
        if (!MapMarks.IsValidText(request.remark) || Open(player, request.ID) is not { } sign) return ErrCodeSignNotExist;
        if (!CanChange(player, sign.category, AlliancePermissionEnum.MapMark)) return ErrCodeUnionAuthorityDenied;

        sign.CfgID = request.cfgID;
        sign.remark = request.remark;
        Notify(player, SignNtfOperationUpdate, sign);
        return new();
    }

    public DeleteSignAck Delete(Player player, DeleteSignReq request)
    {
        if (Open(player, request.ID) is not { } sign) return ErrCodeSignNotExist;
        if (!CanChange(player, sign.category, AlliancePermissionEnum.SetMapFlag)) return ErrCodeUnionAuthorityDenied;

        WritableSigns(player, sign.category)!.Remove(sign);
        Notify(player, SignNtfOperationDelete, sign);
        return new();
    }

    /// <summary>Players can always change their own signs, but need permission for those of the alliance.</summary>
    bool CanChange(Player player, SignCategory category, AlliancePermissionEnum right) =>
        category == SignCategoryPersonal
            || book.AllianceOf(player.Id) is { } alliance && alliances.HasPermission(alliance, player.Id, right);

    /// <summary>For reading only: changes aren't saved.</summary>
    List<Sign> AlliesSigns(Player player) =>
        world.Shared.Peek<AlliancesSigns>().ByAlliance.GetValueOrDefault(book.AllianceIdOf(player.Id)) ?? [];

    /// <summary>
    /// Returns the player's own signs or those of their alliance, for changing them. Null for an alliance's signs if the player has no
    /// alliance, and for all other categories.
    /// </summary>
    List<Sign>? WritableSigns(Player player, SignCategory category) => category switch
    {
        SignCategoryPersonal => player.MapMarks.Signs,
        SignCategoryUnion when book.AllianceIdOf(player.Id) is not 0 and var alliance =>
            world.Shared.Get<AlliancesSigns>().ByAlliance.GetOrAdd(alliance),
        _ => null,
    };

    /// <summary>Returns a sign that the player can see, for changing it.</summary>
    Sign? Open(Player player, long id) =>
        player.MapMarks.Signs.Find(sign => sign.ID == id) ?? WritableSigns(player, SignCategoryUnion)?.Find(sign => sign.ID == id);

    void Notify(Player player, SignNtfOperation operation, Sign sign)
    {
        var notice = new SignNtf { operation = operation, sign = sign };
        foreach (var reader in world.Players)
        {
            bool mayRead = reader == player || sign.category != SignCategoryPersonal && cities.AreAllied(player, reader.Id);
            if (mayRead) reader.Send(notice);
        }
    }
}

sealed class AlliancesSigns
{
    public Dictionary<long, List<Sign>> ByAlliance { get; } = [];
    public long LastId { get; set; }
}
