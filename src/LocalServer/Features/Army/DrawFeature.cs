using Game.Config;

namespace LocalServer;

/// <summary>
/// Draws soldiers for gold. Every draw adds luck; once that is full, the next draw is free and offers three better cards. After many draws,
/// the player can choose between pools, each of which costs a number of ordinary draws.
/// </summary>
sealed class DrawFeature(TableSet tables, AssetFeature assets, PowerFeature power)
{
    public const int OrdinaryPool = 1;

    const string PoolsKey = "Draw_ExtraModeOpen";
    const int OfferSize = 3;

    /// <summary>Sum of the odds of a pool's grades.</summary>
    const int TotalOdds = 10000;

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

    /// <summary>The first card picked from an offer is free. The others can be bought for diamonds until the next draw.</summary>
    public RandomSoliderGetLuckAck Pick(Player player, RandomSoliderGetLuckReq request)
    {
        var draws = player.Draws;
        int card = draws.Offer.ElementAtOrDefault(request.pos);
        if (tables.Find<CArmy>(card) is not { } army || draws.Picked.Contains(request.pos))
            return ErrCodeCampNotFound;

        // There are no other draws until the free card is taken, so that is accepted even if the camp is full.
        var err = draws.IsChoosing ? ErrCodeSuccess : PayForCard(player, Amount.Diamonds(army.LuckPrice));
        if (err != ErrCodeSuccess) return err;

        draws.Picked.Add(request.pos);
        int place = Receive(player, army);
        player.Raise(new SoldiersDrawn(1));
        return new() { getPos = request.pos, soldier = Draws.Card(army.Id), battleFormationPos = place };
    }

    /// <summary>The answer to the last draw may have been lost, and the price has risen since.</summary>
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

    /// <summary>Takes the price if there is room for another card.</summary>
    ErrCode PayForCard(Player player, Amount price)
    {
        var board = player.Board();
        bool isFull = board.FirstEmptyCell == Board.NoCell && board.Room < 1;
        return isFull ? ErrCodeFormationAndCampFull : assets.TryPay(player, price);
    }

    /// <summary>Draws cards from the pool that the player last used. They are at least as good as the best card of that pool.</summary>
    List<int> RollOffer(Player player)
    {
        var pool = tables.Get<CArmyDrawMode>(player.Draws.Pool);
        int lead = OfferLevelBonus(player.Draws, pool);
        var firstLevels = tables.DrawKinds(player.Progress.Stage).Card1.Select(tables.Get<CArmy>);
        int best = firstLevels.Max(card => card.Quality) + pool.BestGrade;

        List<CArmy> offer = [];
        while (offer.Count < OfferSize) offer.Add(Roll(player, pool, unlike: offer));
        return offer.ConvertAll(card => card.IdAtLevel(LevelInOffer(card)));

        int LevelInOffer(CArmy card) => Math.Min(Math.Max(card.Quality + lead, best), MetaConfig.Army_MaxStar);
    }

    /// <summary>
    /// Returns how many levels are added to the cards in an offer: most in the first one, and none in other pools than the ordinary one.
    /// </summary>
    int OfferLevelBonus(Draws draws, CArmyDrawMode pool)
    {
        if (pool.Id != OrdinaryPool) return 0;

        bool isFirst = draws.Count < 2 * tables.FullLuck;
        return isFirst ? 3 : 1;
    }

    /// <summary>Draws a card. One random number determines both kind and grade.</summary>
    /// <param name="unlike">Cards whose kinds are excluded, as long as another kind remains.</param>
    CArmy Roll(Player player, CArmyDrawMode pool, List<CArmy> unlike)
    {
        var kinds = tables.DrawKinds(player.Progress.Stage);
        List<int> weights = [.. kinds.Weight1.Zip(kinds.Card1, (weight, card) => IsExcluded(card) ? 0 : weight)];
        if (weights.Sum() == 0) weights = kinds.Weight1;

        var (kind, grade) = Math.DivRem(player.Random.Next(weights.Sum() * TotalOdds), TotalOdds);
        int firstLevel = kinds.Card1[WeightedDraw.Choose(weights, kind)];
        return tables.Get<CArmy>(firstLevel + pool.FirstGrade + WeightedDraw.Choose(pool.ProPreview, grade));

        bool IsExcluded(int card)
        {
            int type = tables.Get<CArmy>(card).ArmyType;
            return unlike.Exists(other => other.ArmyType == type);
        }
    }

    /// <summary>Puts a card on a free cell near others of its kind, or else into the camp.</summary>
    /// <returns>The cell; <see cref="Board.NoCell"/> for the camp.</returns>
    int Receive(Player player, CArmy army)
    {
        var board = player.Board();
        int pos = board.FindCellForNewUnit(army.Id);
        player.Camp.RecordBestLevel(army);
        if (pos == Board.NoCell)
        {
            board.Add(army.Id);
            board.SendCards();
            return pos;
        }

        board.Place(pos, army.Id);
        board.SendCells();
        power.Refresh(player);
        return pos;
    }
}

sealed record SoldiersDrawn(int Count) : PlayerEvent;

sealed class Draws
{
    /// <summary>Number of paid draws, counted in ordinary ones. The price rises with it.</summary>
    public int Count { get; set; }

    public int Luck { get; set; }

    /// <summary>The pool from which the last soldier was drawn.</summary>
    public int Pool { get; set; } = DrawFeature.OrdinaryPool;

    public List<int> Offer { get; private set; } = [];

    /// <summary>Positions in the offer that have been taken.</summary>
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
