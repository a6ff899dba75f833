using Game.Config;

namespace LocalServer;

/// <summary>The places of all units, in attack and defence.</summary>
sealed partial class FormationFeature(TableSet tables, CampFeature camp, PowerFeature power)
{
    public FormationInfoAck List(Player player, FormationInfoReq request)
    {
        player.Board(request.tp).SendCells();
        return new();
    }

    /// <summary>The client may have already moved its cards, so it needs the actual state.</summary>
    public void OnRequestRolledBack(Player player, RequestRolledBack _) => player.Board().Notify();

    /// <summary>Undoes what the player has moved while disconnected.</summary>
    public void OnReconnected(Player player, Reconnected _) => player.Board().Notify();

    public FormationDeployAck Deploy(Player player, FormationDeployReq request)
    {
        var board = player.Board(request.tp);
        int pos = request.pos;
        if (pos == Board.NoCell) pos = Board.IsHero(request.ID) ? board.FindCellFor(request.ID) : board.FindCellByKind(request.ID);

        var answer = new FormationDeployAck { ID = request.ID, pos = pos, merge = request.merge, tp = request.tp };
        answer.err = CheckDeploy(player, board, request.ID, pos, request.merge);
        if (answer.err != ErrCodeSuccess) return board.Refuse(answer);

        board.Add(request.ID, -1);
        if (request.merge)
            board.Promote(pos);
        else
            board.Place(pos, request.ID);
        if (request.pos != Board.NoCell) board.UpdateFront(from: Board.NoCell, pos);

        board.Notify();
        Announce(player, merged: request.merge ? (int)board.Cells[pos] : null);
        return answer;
    }

    /// <summary>Merges equal soldiers, except in the defence. Anything else swaps places.</summary>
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
        if (answer.err != ErrCodeSuccess) return board.Refuse(answer);

        if (isMerge)
        {
            cells[from] = 0;
            board.Promote(to);
        }
        else
        {
            (cells[from], cells[to]) = (cells[to], cells[from]);
            board.UpdateFront(from, to);
        }

        answer.srcID = cells[from];
        answer.destID = cells[to];
        if (isMerge) Announce(player, merged: (int)answer.destID);
        return answer;
    }

    public FormationDismissAck Dismiss(Player player, FormationDismissReq request)
    {
        var board = player.Board(request.tp);
        var answer = new FormationDismissAck { pos = request.pos, ID = request.ID, merge = request.merge, tp = request.tp };
        answer.err = CheckDismiss(player, board, request);
        if (answer.err != ErrCodeSuccess) return board.Refuse(answer);

        board.ReturnToCamp(request.pos);
        board.UpdateFront(request.pos, to: Board.NoCell);
        int? merged = request.merge ? board.MergePair((int)request.ID) : null;

        board.Notify();
        Announce(player, merged);
        return answer;
    }

    public FormationRecycleAck Recycle(Player player, FormationRecycleReq request)
    {
        var board = player.Board();
        var err = CheckLeaving(board, request.pos);
        if (err == ErrCodeSuccess && Board.IsHero(board.Cells[request.pos])) err = ErrCodeCampWrongIDOrCount;
        if (err != ErrCodeSuccess) return board.Refuse(new FormationRecycleAck { err = err, pos = request.pos });

        camp.PayForRecycled(player, (int)board.Cells[request.pos]);
        board.Cells[request.pos] = 0;
        power.Refresh(player);
        return new FormationRecycleAck { pos = request.pos };
    }

    /// <summary>Restores the defence from before the player began to change it.</summary>
    public RevertDefenseFormationAck Revert(Player player, RevertDefenseFormationReq request)
    {
        var board = player.Board(BattleformationTp.BftDefense);
        long[] before = [.. board.Cells];
        var err = request.Pos.Count == Camp.CellCount && request.Pos.Exists(unit => unit > 0)
            ? Rebuild(player, board, request.Pos)
            : ErrCodeCampWrongPos;
        if (err != ErrCodeSuccess) before.CopyTo(board.Cells);

        // Get the board again, because the free cards of this one still belong to the refused formation.
        player.Board(board.Type).Notify();
        return new RevertDefenseFormationAck { err = err };
    }

    public void OnHeroLost(Player player, HeroLost lost)
    {
        player.Camp.DefenseCells.AsSpan().Replace(lost.HeroId, 0);
        var board = player.Board();
        int pos = board.Cells.IndexOf(lost.HeroId);
        if (pos < 0) return;

        // An empty board couldn't fight, so the best card takes the hero's place.
        int best = board.Cards.Keys.OrderBy(id => tables.Get<CArmy>(id).Quality).LastOrDefault();
        board.Cells[pos] = board.UnitCount > 1 ? 0 : best;
        board.Add(board.Cells[pos], -1);
        board.Notify();
    }

    public void OnSummingPower(Player player, SummingPower sum)
    {
        var points = tables.SoldierPoints(player.Techs.CastleLevel);
        var levels = player.Camp.Cells.Where(Board.IsSoldier).Select(id => tables.Get<CArmy>((int)id).Quality);
        sum.Add(PowerConst.SOLDIER_POWER, levels.Sum(level => (long)points.ElementAtOrDefault(level - 1)));
    }

    ErrCode Rebuild(Player player, Board board, List<long> units)
    {
        for (int pos = 0; pos < Camp.CellCount; pos++) board.ReturnToCamp(pos);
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
        if (others.Length >= tables.HeroSlots(player.Progress.Era)) return ErrCodeCampSoldierLock;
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

    /// <param name="merged">Army id that resulted from a merge; null if there was none.</param>
    void Announce(Player player, int? merged)
    {
        if (merged is { } armyId) camp.AnnounceMerged(player, [armyId]);
        power.Refresh(player);
    }
}
