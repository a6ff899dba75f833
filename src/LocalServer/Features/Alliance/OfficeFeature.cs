using Game.Config;

namespace LocalServer;

/// <summary>The official positions in an alliance, each with its own bonuses.</summary>
sealed class OfficeFeature(
    TableSet tables, PeopleFeature people, AllianceBookFeature book, AllianceFeature alliances, PropertyFeature properties,
    MailFeature mail)
{
    /// <summary>Row of the letter module that shows an official and the bonuses of the position.</summary>
    const int OfficeModule = 17132016;

    /// <summary>Position 0 removes the member from their current one.</summary>
    public UnionSetOfficialAck SetOfficial(Player player, UnionSetOfficialReq request)
    {
        var alliance = alliances.OpenFor(player, AlliancePermissionEnum.UpdateGov, out var err);
        if (alliance != null) err = CheckOfficial(alliance, request);
        if (err == ErrCodeSuccess)
        {
            Appoint(alliance!, request.targetID, request.official);
            if (request.official > 0) AnnounceOfficial(player, alliance!, request.targetID, request.official);
        }

        return new() { errCode = err, targetID = request.targetID, official = request.official };
    }

    /// <summary>Adds the bonuses of the player's position.</summary>
    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        if (book.AllianceOf(player.Id) is not { } alliance) return;

        foreach (var (position, holder) in alliance.Officials)
        {
            if (holder != player.Id || tables.Find<CUnionPosition>(position) is not { } row) continue;

            foreach (var bonus in row.Buff) sum.Add(bonus.Id, bonus.Val);
        }
    }

    /// <summary>Removes a person from their position, if they hold one.</summary>
    public void End(Alliance alliance, long personId)
    {
        if (alliance.Officials.ContainsValue(personId)) Appoint(alliance, personId, official: 0);
    }

    void Appoint(Alliance alliance, long personId, int official)
    {
        long former = alliance.Officials.GetValueOrDefault(official);
        alliance.RemoveFromOffice(personId);
        if (official > 0) alliance.Officials[official] = personId;

        // An entry without a position tells clients that the person no longer has one.
        List<UnionOfficial> changes = [];
        if (former != 0) changes.Add(new() { playerID = former });
        changes.Add(new() { playerID = personId });
        if (official > 0) changes.Add(new() { playerID = personId, official = official });
        foreach (var player in alliances.OnlinePlayersIn(alliance))
            player.Send(new UnionOfficialNtf { officials = changes });

        foreach (var player in book.PlayersIn(alliance).Where(player => player.Id == personId || player.Id == former))
            properties.Refresh(player);
    }

    /// <summary>Tells the alliance's other players by mail who now holds the position. The player who assigned it already knows.</summary>
    void AnnounceOfficial(Player giver, Alliance alliance, long personId, int official)
    {
        string name = people.FindPerson(personId)?.Name ?? "";
        foreach (var player in book.PlayersIn(alliance).Where(player => player != giver))
        {
            mail.Send(player, ReportTemplate.OfficialAppointed,
                report: new MailModule { mailModuleCfgID = OfficeModule, UnionOfficialBuff = new() { name = name, official = official } });
        }
    }

    ErrCode CheckOfficial(Alliance alliance, UnionSetOfficialReq request)
    {
        if (request.official != 0 && tables.Find<CUnionPosition>(request.official) == null) return ErrCodeUnionOfficalWrongCfg;
        if (alliance.Find(request.targetID) is not { } target) return ErrCodeTargetNotInUnion;
        if (request.official != 0 && target.Rank != Member.OfficialRank) return ErrCodeUnionAuthorityDenied;
        return ErrCodeSuccess;
    }
}
