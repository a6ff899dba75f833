using Game.Config;

namespace LocalServer;

/// <summary>
/// Who stands where, in attack and defence. A refusal brings both lists again, since the client never undoes what it has already moved.
/// </summary>
sealed class FormationFeature(TableSet tables, CampFeature camp, PowerFeature power)
{
    public FormationInfoAck List(Player player, FormationInfoReq request)
    {
        player.Board(request.tp).TellCells();
        return new();
    }

    /// <summary>The client has moved its cards already.</summary>
    public void OnTakenBack(Player player, TakenBack _) => player.Board().Tell();

    /// <summary>What the player has moved without a connection is back where it was.</summary>
    public void OnReconnected(Player player, Reconnected _) => player.Board().Tell();

    public FormationDeployAck Deploy(Player player, FormationDeployReq request)
    {
        var board = player.Board(request.tp);
        int pos = request.pos;
        if (pos == Board.NoCell) pos = Board.IsHero(request.ID) ? board.PlaceFor(request.ID) : board.PlaceByKind(request.ID);

        var err = CheckDeploy(player, board, request.ID, pos, request.merge);
        if (err == ErrCodeSuccess)
        {
            board.Add(request.ID, -1);
            if (request.merge)
                board.Cells[pos]++;
            else
                board.Place(pos, request.ID);
            if (request.pos != Board.NoCell) board.NoteFront(from: Board.NoCell, pos);
        }

        board.Tell();
        if (err == ErrCodeSuccess) Changed(player, merged: request.merge ? board.Cells[pos] : 0);
        return new FormationDeployAck { err = err, ID = request.ID, pos = pos, merge = request.merge, tp = request.tp };
    }

    /// <summary>Equal soldiers merge, all else changes places.</summary>
    public FormationComposeAck Move(Player player, FormationComposeReq request)
    {
        var board = player.Board(request.tp);
        var cells = board.Cells;
        int from = request.srcPos, to = request.destPos;
        bool canMove = from != to && board.IsTaken(from) && board.IsOpen(to);
        bool isMerge = canMove && cells[from] == cells[to] && !board.IsDefense;
        var answer = new FormationComposeAck { srcPos = from, destPos = to, merge = isMerge, tp = request.tp };

        if (!canMove) answer.err = ErrCodeCampWrongPos;
        if (isMerge) answer.err = camp.CheckMerge(player, cells[to]);
        if (answer.err != ErrCodeSuccess)
        {
            board.Tell();
            return answer;
        }

        if (isMerge)
        {
            cells[from] = 0;
            cells[to]++;
        }
        else
        {
            (cells[from], cells[to]) = (cells[to], cells[from]);
            board.NoteFront(from, to);
        }

        answer.srcID = cells[from];
        answer.destID = cells[to];
        if (isMerge) Changed(player, merged: cells[to]);
        return answer;
    }

    public FormationDismissAck Dismiss(Player player, FormationDismissReq request)
    {
        var board = player.Board(request.tp);
        var err = CheckDismiss(player, board, request);
        if (err == ErrCodeSuccess)
        {
            board.SendBack(request.pos);
            board.NoteFront(request.pos, to: Board.NoCell);
            if (request.merge)
            {
                board.Add(request.ID, -2);
                board.Add(request.ID + 1);
            }
        }

        board.Tell();
        if (err == ErrCodeSuccess) Changed(player, merged: request.merge ? request.ID + 1 : 0);
        return new FormationDismissAck { err = err, pos = request.pos, ID = request.ID, merge = request.merge, tp = request.tp };
    }

    /// <summary>All but the first unit go back to the camp.</summary>
    public FormationRecallAck Recall(Player player, FormationRecallReq request)
    {
        var board = player.Board(request.tp);
        int[] leaving = [.. Enumerable.Range(0, Camp.CellCount).Where(board.IsTaken).Skip(1)];
        int soldiers = leaving.Count(pos => Board.IsSoldier(board.Cells[pos]));
        if (!board.IsDefense && soldiers > Math.Max(0, board.Room))
        {
            board.Tell();
            return new FormationRecallAck { err = ErrCodeCampFull, tp = request.tp };
        }

        if (!board.IsDefense) player.Camp.CalledFrom = [.. board.Cells];
        foreach (int pos in leaving) board.SendBack(pos);
        board.TellCards();
        Changed(player);
        return new FormationRecallAck { info = board.ToFormation(), tp = request.tp };
    }

    /// <summary>
    /// Merges all pairs, on the board and in the camp. Then the strongest stand on the board: each where he, or others of his kind, stood
    /// before.
    /// </summary>
    public CampAutoComposeAck MergeAll(Player player, CampAutoComposeReq request)
    {
        var board = player.Board();
        TakeIn(player, board);
        var made = camp.MergePairs(player);
        TakePlaces(player, board);

        board.Tell();
        if (made is not []) camp.AnnounceMerged(player, made);
        power.Refresh(player);
        return new CampAutoComposeAck();
    }

    public void OnWon(Player player, StageWon _) => ForgetCalled(player);
    public void OnLost(Player player, FightLost _) => ForgetCalled(player);

    public FormationRecycleAck Recycle(Player player, FormationRecycleReq request)
    {
        var board = player.Board();
        var err = CheckLeaving(board, request.pos);
        if (err == ErrCodeSuccess && Board.IsHero(board.Cells[request.pos])) err = ErrCodeCampWrongIDOrCount;
        if (err != ErrCodeSuccess)
        {
            board.Tell();
            return new FormationRecycleAck { err = err, pos = request.pos };
        }

        camp.PayForRecycled(player, (int)board.Cells[request.pos]);
        board.Cells[request.pos] = 0;
        Changed(player);
        return new FormationRecycleAck { pos = request.pos };
    }

    /// <summary>Puts the defence back as it was before the player began to change it.</summary>
    public RevertDefenseFormationAck Revert(Player player, RevertDefenseFormationReq request)
    {
        var board = player.Board(BattleformationTp.BftDefense);
        long[] before = [.. board.Cells];
        var err = request.Pos.Count == Camp.CellCount && request.Pos.Exists(unit => unit > 0)
            ? Rebuild(player, board, request.Pos)
            : ErrCodeCampWrongPos;
        if (err != ErrCodeSuccess) before.CopyTo(board.Cells);

        // The board is asked for anew, since the free cards of this one are still those of the refused order.
        player.Board(board.Type).Tell();
        return new RevertDefenseFormationAck { err = err };
    }

    public void OnHeroLost(Player player, HeroLost lost)
    {
        player.Camp.DefenseCells.AsSpan().Replace(lost.HeroId, 0);
        var board = player.Board();
        int pos = board.Cells.IndexOf(lost.HeroId);
        if (pos < 0) return;

        // An empty board could not fight: the best card steps in.
        int best = board.Cards.Keys.OrderBy(id => tables.Get<CArmy>(id).Quality).LastOrDefault();
        board.Cells[pos] = board.UnitCount > 1 ? 0 : best;
        board.Add(board.Cells[pos], -1);
        board.Tell();
    }

    public void OnSummingPower(Player player, SummingPower sum)
    {
        var points = tables.SoldierPoints(player.Techs.CastleLevel);
        var levels = player.Camp.Cells.Where(Board.IsSoldier).Select(id => tables.Get<CArmy>((int)id).Quality);
        sum.Add(PowerConst.SOLDIER_POWER, levels.Sum(level => (long)points.ElementAtOrDefault(level - 1)));
    }

    /// <summary>Forgets who stood where before all were called back, and tells the client, which promises that they return.</summary>
    static void ForgetCalled(Player player)
    {
        if (player.Camp.CalledFrom is []) return;

        player.Camp.CalledFrom = [];
        player.Board().TellCells();
    }

    /// <summary>All soldiers go to the camp, whether or not others were called back before. Heroes stay.</summary>
    static void TakeIn(Player player, Board board)
    {
        long[] before = player.Camp.CalledFrom is [] ? new long[Camp.CellCount] : player.Camp.CalledFrom;
        player.Camp.CalledFrom = [.. board.Cells.Zip(before, (now, earlier) => now > 0 ? now : earlier)];
        if (player.Camp.Front is { } front)
        {
            foreach (int pos in Enumerable.Range(0, Camp.BoardSide).Except(front))
                player.Camp.CalledFrom[pos] = 0;
        }

        for (int pos = 0; pos < Camp.CellCount; pos++)
            if (Board.IsSoldier(board.Cells[pos])) board.SendBack(pos);
    }

    /// <summary>Fills the cells: the heroes who were called back return to theirs, and the strongest soldiers take the others.</summary>
    void TakePlaces(Player player, Board board)
    {
        var before = player.Camp.CalledFrom;
        foreach (var (pos, hero) in before.Index().Where(cell => Board.IsHero(cell.Item)))
        {
            if (CheckDeploy(player, board, hero, pos, merge: false) == ErrCodeSuccess) board.Place(pos, hero);
        }

        var strongest = StrongestFor(board, before);

        // Of equals those with the worst places keep them, so that the best places are free for those who have come of a merge.
        foreach (int pos in board.EmptyCells.OrderByDescending(board.OrderOfHonour).ToList())
        {
            if (strongest.Remove(before[pos])) Send(before[pos], pos);
        }

        foreach (long card in strongest.ToList())
        {
            int home = board.HomeOf(card);
            if (home != Board.NoCell && strongest.Remove(card)) Send(card, home);
        }

        foreach (long card in strongest) Send(card, board.PlaceFor(card));
        player.Camp.CalledFrom = [];

        void Send(long card, int pos)
        {
            board.Add(card, -1);
            board.Place(pos, card);
        }
    }

    /// <summary>As many soldiers of the camp as the board has room for. Among equals, those who stood on it before go first.</summary>
    List<long> StrongestFor(Board board, long[] before) => board.Cards
        .SelectMany(card => Enumerable.Repeat((long)card.Key, card.Value))
        .OrderByDescending(card => tables.Get<CArmy>((int)card).Quality)
        .ThenByDescending(before.Contains)
        .ThenBy(card => card)
        .Take(board.EmptyCells.Count())
        .ToList();

    ErrCode Rebuild(Player player, Board board, List<long> units)
    {
        for (int pos = 0; pos < Camp.CellCount; pos++) board.SendBack(pos);
        foreach (var (pos, unit) in units.Index().Where(cell => cell.Item > 0))
        {
            if (CheckDeploy(player, board, unit, pos, merge: false).Fails(out var err))
                return err;

            board.Add(unit, -1);
            board.Place(pos, unit);
        }

        return ErrCodeSuccess;
    }

    ErrCode CheckDeploy(Player player, Board board, long unit, int pos, bool merge)
    {
        if (!board.IsOpen(pos)) return ErrCodeCampWrongPos;
        if (merge && (board.IsDefense || board.Cells[pos] != unit)) return ErrCodeCampWrongIDOrCount;
        if (merge && camp.CheckMerge(player, unit).Fails(out var err)) return err;
        if (Board.IsHero(unit)) return CheckHero(player, board, unit, pos);
        if (board.Count(unit) == 0) return ErrCodeCampSoldierNotEnough;
        return ErrCodeSuccess;
    }

    ErrCode CheckHero(Player player, Board board, long heroId, int pos)
    {
        if (player.Heroes.Find(heroId) is not { } hero) return ErrCodeCampNotFound;
        if (board.Cells.Contains(heroId)) return ErrCodeCampHeroInFormation;
        if (Board.IsSoldier(board.Cells[pos]) && board.Room < 1 && !board.IsDefense) return ErrCodeCampFull;

        HeroData[] others = [.. player.Heroes.FindAll(board.Cells.Where((_, at) => at != pos))];
        if (Array.Exists(others, IsSameHero)) return ErrCodeCampHeroInFormationRepeat;
        if (Array.Exists(others, IsLinked)) return ErrCodeLineupSymbiontOnAdv;
        if (others.Length >= tables.HeroPlaces(player.Progress.Era)) return ErrCodeCampSoldierLock;
        return ErrCodeSuccess;

        bool IsSameHero(HeroData other) => tables.RowOf(other).ArmyId == tables.RowOf(hero).ArmyId;

        bool IsLinked(HeroData other) => other.heroId == hero.SymbiontMajor || other.heroId == hero.SymbiontMinor;
    }

    ErrCode CheckDismiss(Player player, Board board, FormationDismissReq request)
    {
        if (CheckLeaving(board, request.pos).Fails(out var err)) return err;

        long unit = board.Cells[request.pos];
        if (!request.merge)
        {
            bool hasRoom = Board.IsHero(unit) || board.IsDefense || board.Room > 0;
            return hasRoom ? ErrCodeSuccess : ErrCodeCampFull;
        }

        if (board.IsDefense || unit != request.ID) return ErrCodeCampWrongIDOrCount;
        return board.Count(unit) > 0 ? camp.CheckMerge(player, unit) : ErrCodeCampCountNotEnough;
    }

    static ErrCode CheckLeaving(Board board, int pos)
    {
        if (!board.IsTaken(pos)) return ErrCodeCampWrongPos;
        if (board.UnitCount <= 1) return ErrCodeCampSoldierNotEnough;
        return ErrCodeSuccess;
    }

    void Changed(Player player, long merged = 0)
    {
        if (merged > 0) camp.AnnounceMerged(player, [(int)merged]);
        power.Refresh(player);
    }
}
