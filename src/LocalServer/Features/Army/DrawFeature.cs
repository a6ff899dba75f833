using Game.Config;

namespace LocalServer;

/// <summary>
/// Soldiers drawn for gold. Every draw adds to the luck; when that is full, the next one is free and offers three better cards, each of
/// another kind. After many draws the player may choose among pools, and pays as many ordinary draws as a pool costs.
/// </summary>
sealed class DrawFeature(TableSet tables, AssetFeature assets, PowerFeature power)
{
    public const int OrdinaryPool = 1;

    const string PoolsKey = "Draw_ExtraModeOpen";
    const int OfferedCards = 3;

    /// <summary>The odds of a pool's grades come to this together.</summary>
    const int AllOdds = 10000;

    public RandomSoliderAck Draw(Player player, RandomSoliderReq request)
    {
        var draws = player.Draws;
        var answer = new RandomSoliderAck { id = request.id };
        if (draws.IsChoosing || draws.Luck >= tables.FullLuck)
            answer.soldiers = Offer(player);
        else
            answer.err = DrawOne(player, answer);

        answer.LuckVal = draws.Luck;
        return answer;
    }

    /// <summary>The first card of an offer is free; the others can be bought for diamonds until the next draw.</summary>
    public RandomSoliderGetLuckAck Pick(Player player, RandomSoliderGetLuckReq request)
    {
        var draws = player.Draws;
        int card = draws.Offer.ElementAtOrDefault(request.pos);
        if (tables.Find<CArmy>(card) is not { } army || draws.Picked.Contains(request.pos))
            return ErrCodeCampNotFound;

        // Nobody can leave the offer without the free card, so that one finds room in a full camp.
        var err = draws.IsChoosing ? ErrCodeSuccess : PayForCard(player, Amount.Diamonds(army.LuckPrice));
        if (err != ErrCodeSuccess) return err;

        draws.Picked.Add(request.pos);
        int place = Receive(player, army);
        player.Raise(new SoldiersDrawn(1));
        return new() { getPos = request.pos, soldier = Draws.Card(army.Id), battleFormationPos = place };
    }

    /// <summary>The answer to the last draw may be lost, and the price has risen with it.</summary>
    public void OnReconnected(Player player, Reconnected _) =>
        player.Send(new SoldierDrawsNtf { times = player.Draws.Count, luck = player.Draws.Luck, offer = player.Draws.PendingOffer });

    ErrCode DrawOne(Player player, RandomSoliderAck answer)
    {
        var draws = player.Draws;
        if (tables.Find<CArmyDrawMode>(answer.id) is not { } pool) return ErrCodeWrongParam;
        if (pool.Id != OrdinaryPool && !HasPools(player)) return ErrCodeWrongParam;

        var price = Amount.Gold(pool.Cost * tables.DrawPrice(draws.Count));
        if (PayForCard(player, price).Fails(out var err)) return err;

        draws.Count += pool.Cost;
        draws.Luck += pool.Luck;
        draws.Pool = pool.Id;
        draws.Open([]);

        var army = Roll(player, pool, unlike: []);
        answer.soldiers = [Draws.Card(army.Id)];
        answer.posList = [Receive(player, army)];
        player.Raise(new SoldiersDrawn(1));
        return ErrCodeSuccess;
    }

    bool HasPools(Player player) => player.IsOpen(PoolsKey) && player.Draws.Count >= tables.UnlockRule(PoolsKey)!.Val;

    List<TypIDVal> Offer(Player player)
    {
        var draws = player.Draws;
        if (!draws.IsChoosing)
        {
            draws.Luck -= (int)tables.FullLuck;
            draws.Open(RollOffer(player));
        }

        return draws.PendingOffer;
    }

    /// <summary>Takes the price, unless there is no room for a card.</summary>
    ErrCode PayForCard(Player player, Amount price)
    {
        var board = player.Board();
        bool isFull = board.FirstEmptyCell == Board.NoCell && board.Room < 1;
        return isFull ? ErrCodeFormationAndCampFull : assets.TryPay(player, price);
    }

    /// <summary>Draws cards from the pool that the player used last. They are at least as good as the best that it has.</summary>
    List<int> RollOffer(Player player)
    {
        var pool = tables.Get<CArmyDrawMode>(player.Draws.Pool);
        int lead = LeadOfOffer(player.Draws, pool);
        var firstLevels = tables.DrawKinds(player.Progress.Stage).Card1.Select(tables.Get<CArmy>);
        int best = firstLevels.Max(card => card.Quality) + pool.BestGrade;

        List<CArmy> offer = [];
        while (offer.Count < OfferedCards) offer.Add(Roll(player, pool, unlike: offer));
        return offer.ConvertAll(card => card.IdAtLevel(LevelInOffer(card)));

        int LevelInOffer(CArmy card) => Math.Min(Math.Max(card.Quality + lead, best), MetaConfig.Army_MaxStar);
    }

    /// <summary>
    /// By how many levels an offer is better than what is drawn. Only that of the ordinary pool is, and most of all the first one: by then
    /// the player has merged some soldiers that far.
    /// </summary>
    int LeadOfOffer(Draws draws, CArmyDrawMode pool)
    {
        if (pool.Id != OrdinaryPool) return 0;

        bool isFirst = draws.Count < 2 * tables.FullLuck;
        return isFirst ? 3 : 1;
    }

    /// <summary>One throw decides on the kind and on the grade.</summary>
    /// <param name="unlike">Their kinds are left out, as long as another remains.</param>
    CArmy Roll(Player player, CArmyDrawMode pool, List<CArmy> unlike)
    {
        var kinds = tables.DrawKinds(player.Progress.Stage);
        List<int> weights = [.. kinds.Weight1.Zip(kinds.Card1, (weight, card) => IsLeftOut(card) ? 0 : weight)];
        if (weights.Sum() == 0) weights = kinds.Weight1;

        var (kind, grade) = Math.DivRem(player.Random.Next(weights.Sum() * AllOdds), AllOdds);
        int firstLevel = kinds.Card1[Lots.Choose(weights, kind)];
        return tables.Get<CArmy>(firstLevel + pool.FirstGrade + Lots.Choose(pool.ProPreview, grade));

        bool IsLeftOut(int card)
        {
            int type = tables.Get<CArmy>(card).ArmyType;
            return unlike.Exists(other => other.ArmyType == type);
        }
    }

    /// <summary>Puts a card on an empty cell, near others of its kind, or else into the camp, and tells where.</summary>
    int Receive(Player player, CArmy army)
    {
        var board = player.Board();
        int pos = board.MakePlaceForNewcomer(army.Id);
        player.Camp.Meet(army);
        if (pos == Board.NoCell)
        {
            board.Add(army.Id);
            board.TellCards();
            return pos;
        }

        board.Place(pos, army.Id);
        board.TellCells();
        power.Refresh(player);
        return pos;
    }
}

sealed record SoldiersDrawn(int Count) : PlayerEvent;

sealed class Draws
{
    /// <summary>The draws paid for, in ordinary ones; the price rises with them.</summary>
    public int Count { get; set; }

    public int Luck { get; set; }

    /// <summary>The pool from which the last soldier was drawn.</summary>
    public int Pool { get; set; } = DrawFeature.OrdinaryPool;

    public List<int> Offer { get; private set; } = [];

    /// <summary>The places in the offer that were taken.</summary>
    public List<int> Picked { get; private set; } = [];

    public bool IsChoosing => Offer is not [] && Picked is [];
    public List<TypIDVal> PendingOffer => IsChoosing ? Offer.ConvertAll(Card) : [];

    public static TypIDVal Card(int armyId) => new Amount(Amount.SoldierCard, armyId, 1);

    public void Open(List<int> offer)
    {
        Offer = offer;
        Picked = [];
    }
}

static class DrawSection
{
    extension(Player player)
    {
        public Draws Draws => player.Section<Draws>();
    }
}
