using Game.Config;

namespace LocalServer;

/// <summary>
/// The king and the court. If there is no king, the leader of the alliance that owns the throne can name one. The king gives out positions
/// and gifts, and chooses the hour of the next battle. Bonuses last as long as the position.
/// </summary>
sealed partial class CourtFeature(
    World world, TableSet tables, ThroneClockFeature clock, ThroneFeature throne, PeopleFeature people, NeighbourFeature neighbours,
    AllianceBookFeature alliances, PropertyFeature properties, MailFeature mail)
{
    const int GiftLetter = 17111673, AppointmentLetter = 17111674, KingLetter = 17111675, VacancyLetter = 17111676;
    const int MaxRemembered = 100;

    /// <summary>For reading only: changes aren't saved.</summary>
    ThroneBook Book => world.Alliances.Peek<ThroneBook>();

    public KingWarSetKingAck NameKing(Player player, KingWarSetKingReq request)
    {
        var err = CheckNaming(player, request.ID);
        if (err == ErrCodeSuccess) Crown(request.ID, FightersOf(alliances.Find(Book.Owner)!), player.NowMilliseconds);
        return new() { err = err, ID = request.ID };
    }

    ErrCode CheckNaming(Player player, long kingId)
    {
        if (alliances.Find(Book.Owner)?.Leader.Id != player.Id) return ErrCodeKingWarPermissionDenied;
        if (Book.Reign != null) return ErrCodeKingWarKingIsExist;
        if (IsBattle(player)) return ErrCodeKingWarStatusErr;
        if (!people.Exists(kingId)) return ErrCodePlayerNotFound;
        return ErrCodeSuccess;
    }

    public KingWarSetOfficialAck Appoint(Player player, KingWarSetOfficialReq request)
    {
        if (CheckAppointing(player, request.ID, request.position).Fails(out var err))
            return err;

        Appoint(request.ID, request.position, player.NowMilliseconds);
        return new() { officer = Describe(tables.Get<CKingWarPosition>(request.position)) };
    }

    ErrCode CheckAppointing(Player player, long personId, int position)
    {
        if (CheckKing(player).Fails(out var err)) return err;
        if (position == MetaConfig.KingWar_King_ID || tables.Find<CKingWarPosition>(position) == null) return ErrCodeWrongParam;
        if (!people.Exists(personId)) return ErrCodePlayerNotFound;

        bool hasPost = personId == player.Id || Book.PostOf(personId) == position;
        if (hasPost) return ErrCodeKingWarAlreadyHasOfficial;
        return ErrCodeSuccess;
    }

    public KingWarDistributeGiftAck Give(Player player, KingWarDistributeGiftReq request)
    {
        var kind = tables.Find<CKingWarRreward>(request.cfgID);
        var err = CheckGift(player, kind, request.targetID);
        if (err == ErrCodeSuccess) Give(kind!, request.targetID, player.NowMilliseconds);
        return new() { err = err, cfgID = request.cfgID, targetID = request.targetID, left = kind == null ? 0 : RemainingOf(kind) };
    }

    ErrCode CheckGift(Player player, CKingWarRreward? kind, long personId)
    {
        if (CheckKing(player).Fails(out var err)) return err;
        if (kind == null) return ErrCodeWrongParam;
        if (!people.Exists(personId)) return ErrCodePlayerNotFound;
        if (RemainingOf(kind) < 1) return ErrCodeKingWarGiftEmpty;
        if (HasGift(kind, personId)) return ErrCodeKingWarGiftIsReceived;
        return ErrCodeSuccess;
    }

    public KingWarSetOffsetAck SetHour(Player player, KingWarSetOffsetReq request)
    {
        var err = CheckHour(player, request.offset);
        if (err == ErrCodeSuccess)
        {
            clock.Postpone(request.offset, player.NowMilliseconds);
            throne.NotifyChange();
        }

        return new() { err = err, offset = clock.HoursAt(player.NowMilliseconds) };
    }

    ErrCode CheckHour(Player player, int offset)
    {
        if (offset is < 0 or > ThroneClockFeature.MaxHours) return ErrCodeWrongParam;
        if (CheckKing(player).Fails(out var err)) return err;

        var status = clock.StageAt(player.NowMilliseconds).Status;
        if (status is not (ThroneActStatusPrepare or ThroneActStatusBattleAfter)) return ErrCodeKingWarStatusErr;
        return ErrCodeSuccess;
    }

    public void OnDescribing(Player player, Describing describing) => describing.Info.unifyInfo.kingWarOfficial = Book.PostOf(player.Id);

    public void OnSummingProperties(Player player, SummingProperties sum)
    {
        if (tables.Find<CKingWarPosition>(Book.PostOf(player.Id)) is not { } position) return;

        foreach (var bonus in position.Bonuses.Where(bonus => bonus.Id != 0)) sum.Add(bonus.Id, bonus.Value);
    }

    /// <summary>A battle is over. The same alliance may have kept the throne.</summary>
    public void OnWon(Player witness, ThroneWon won)
    {
        var book = world.Alliances.Get<ThroneBook>();
        book.Gifts.Clear();
        if (won.IsNew) Dismiss(book, won.Time);
        book.Fighters = [.. won.Fighters];
        if (alliances.Find(won.AllianceId) is not { } winners) return;

        long[] fighters = FightersOf(winners);
        if (book.Reign == null)
        {
            LetNeighboursChoose(winners, fighters, won.Time);
            return;
        }

        SendKingLetter(book.KingId);
        if (neighbours.Has(book.KingId)) ShareGifts(fighters, won.Time);
    }

    public void OnForsaken(Player witness, ThroneForsaken _) => Dismiss(world.Alliances.Get<ThroneBook>(), world.Moment);

    public void OnLeftAlliance(Player player, LeftAlliance left)
    {
        bool isThere = alliances.CardOf(left.AllianceId) != null;
        if (isThere && Book.Owner == left.AllianceId) Abdicate(player.Id, player);
    }

    public void OnMoved(Player witness, MemberMoved moved)
    {
        if (!moved.HasJoined && Book.Owner == moved.AllianceId) Abdicate(moved.PersonId, witness);
    }

    /// <summary>Ends the reign of a king who leaves the alliance, which can then name another one.</summary>
    void Abdicate(long personId, Player witness)
    {
        if (Book.KingId != personId || personId == 0) return;

        long time = witness.NowMilliseconds;
        Dismiss(world.Alliances.Get<ThroneBook>(), time);
        if (!IsBattle(witness) && alliances.Find(Book.Owner) is { } owners)
        {
            LetNeighboursChoose(owners, FightersOf(owners), time);
            if (world.TryFindPlayer(owners.Leader.Id) is { } leader)
                mail.Send(leader, VacancyLetter, [people.FindPerson(personId)?.Name ?? ""]);
        }

        throne.NotifyChange();
    }

    /// <summary>Returns the winners' members who have fought for the throne, starting with those who have done the most damage.</summary>
    long[] FightersOf(Alliance winners) => [.. Book.Fighters.Where(id => winners.Find(id) != null)];

    /// <summary>If a neighbour is king, the other positions go to the alliance's members who have done the most damage.</summary>
    void FillCourt(long[] fighters, long time)
    {
        var others = fighters.Where(id => id != Book.KingId);
        var positions = tables.All<CKingWarPosition>().Where(row => row.Id != MetaConfig.KingWar_King_ID);
        foreach (var (position, id) in positions.Zip(others))
            Appoint(id, position.Id, time);
    }

    /// <summary>
    /// If a neighbour is king, the remaining gifts go to the alliance's members who have done the most damage. A previous king may already
    /// have given some away.
    /// </summary>
    void ShareGifts(long[] fighters, long time)
    {
        foreach (var kind in tables.All<CKingWarRreward>())
        {
            foreach (long id in fighters.Where(id => id != Book.KingId && !HasGift(kind, id)).Take(RemainingOf(kind)))
                Give(kind, id, time);
        }
    }

    /// <summary>Makes a player or neighbour king. A neighbour also gives out positions and gifts immediately.</summary>
    void Crown(long kingId, long[] fighters, long time)
    {
        var book = world.Alliances.Get<ThroneBook>();
        book.Posts.Remove(book.PostOf(kingId));
        book.Reigns.Add(new() { KingId = kingId, Begin = time });
        SendPost(kingId);
        SendKingLetter(kingId);
        throne.NotifyChange();
        if (!neighbours.Has(kingId)) return;

        FillCourt(fighters, time);
        ShareGifts(fighters, time);
    }

    /// <summary>Sends a letter that explains what the king can do, unless a neighbour is king.</summary>
    void SendKingLetter(long kingId)
    {
        if (world.TryFindPlayer(kingId) is { } king)
            mail.Send(king, KingLetter, [alliances.CardOf(Book.Owner)?.Name ?? ""]);
    }

    void Appoint(long personId, int position, long time)
    {
        var book = world.Alliances.Get<ThroneBook>();
        long before = book.Posts.GetValueOrDefault(position)?.HolderId ?? 0;
        book.Posts.Remove(book.PostOf(personId));
        book.Posts[position] = new(personId, time);

        if (before != 0) SendPost(before);
        SendPost(personId);
        if (world.TryFindPlayer(personId) is not { } player) return;

        string king = people.FindPerson(book.KingId)!.Name;
        mail.Send(player, AppointmentLetter, [king, LetterArg.Text(tables.Get<CKingWarPosition>(position).Name)]);
    }

    void Give(CKingWarRreward kind, long receiverId, long time)
    {
        var book = world.Alliances.Get<ThroneBook>();
        var gift = new GivenGift(kind.Id, receiverId, time);
        book.Gifts.Add(gift);
        book.Remembered.Insert(0, gift);
        if (book.Remembered.Count > MaxRemembered) book.Remembered.RemoveAt(MaxRemembered);

        if (world.TryFindPlayer(receiverId) is not { } receiver) return;

        var goods = tables.GoodsOfReward(kind.RewardID);
        mail.Send(receiver, GiftLetter, [people.FindPerson(book.KingId)!.Name], goods);
    }

    /// <summary>Ends the king's reign, and all positions at court with it.</summary>
    void Dismiss(ThroneBook book, long time)
    {
        long[] court = [book.KingId, .. book.Posts.Values.Select(post => post.HolderId)];
        if (book.Reign is { } reign) reign.End = time;
        book.Posts.Clear();
        foreach (long id in court) SendPost(id);
    }

    /// <summary>
    /// If the winners' leader is a neighbour, the member who has done the most damage becomes king, which may be a player. If no member has
    /// fought, it is the leader.
    /// </summary>
    void LetNeighboursChoose(Alliance winners, long[] fighters, long time)
    {
        if (neighbours.Has(winners.Leader.Id)) Crown(fighters.FirstOrDefault(winners.Leader.Id), fighters, time);
    }

    /// <summary>Notifies a player of their position and updates their bonuses, if they are online.</summary>
    void SendPost(long personId)
    {
        if (world.TryFindPlayer(personId) is not { Session: not null } player) return;

        player.Send(new KingWarOfficalNtf { position = Book.PostOf(personId) });
        properties.Refresh(player);
    }

    /// <summary>Checks whether the player is king. During a battle for the throne, the king is refused as well.</summary>
    ErrCode CheckKing(Player player)
    {
        if (Book.KingId != player.Id) return ErrCodeKingWarPermissionDenied;
        if (IsBattle(player)) return ErrCodeKingWarStatusErr;
        return ErrCodeSuccess;
    }

    bool IsBattle(Player player) => clock.StageAt(player.NowMilliseconds).Status == ThroneActStatusBattle;

    bool HasGift(CKingWarRreward kind, long personId) =>
        Book.Gifts.Exists(gift => gift.Kind == kind.Id && gift.ReceiverId == personId);

    int RemainingOf(CKingWarRreward kind) => Math.Max(0, kind.RewardNum - Book.Gifts.Count(gift => gift.Kind == kind.Id));
}
