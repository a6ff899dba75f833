using Game.Config;

namespace LocalServer;

/// <summary>The current visit to the field, or the last one.</summary>
sealed class FieldSection
{
    public bool IsOpen { get; set; }

    /// <summary>Whether the boss is beaten or the player's home is lost, so that the client is about to leave.</summary>
    public bool IsOver { get; set; }

    public int FirstLevel { get; set; }

    /// <summary>The last level that was started.</summary>
    public int Level { get; set; }

    /// <summary>Number of soldiers that were bought and not sold.</summary>
    public long Bought { get; set; }

    public long Merged { get; set; }

    /// <summary>Gold gained during the visit so far; negative for a loss.</summary>
    public long Balance { get; set; }

    public bool IsBossBeaten { get; set; }

    /// <summary>Whether the player has won at least one level of this visit.</summary>
    public bool HasWon { get; set; }

    /// <summary>Number of victories in each level.</summary>
    public Dictionary<int, int> Victories { get; } = [];

    /// <summary>Number of visits, including this one. Those that the player can repeat on the same day don't count.</summary>
    public int Visits { get; set; }

    /// <summary>The guest whom the client hasn't accepted or declined yet, as the id of the offer; 0 for none.</summary>
    public int Guest { get; set; }

    /// <summary>The offer whose price has been paid.</summary>
    public int PaidOffer { get; set; }

    public bool HadGuest { get; set; }
    public int GiftsTaken { get; set; }

    /// <summary>Starts the next visit.</summary>
    public void Begin(int firstLevel)
    {
        Visits++;
        IsOpen = true;
        IsOver = false;

        FirstLevel = firstLevel;
        Level = firstLevel;
        Victories.Clear();
        HasWon = false;
        IsBossBeaten = false;

        Bought = 0;
        Merged = 0;
        Balance = 0;

        HadGuest = false;
        Guest = 0;
    }
}

sealed class FieldDay : DailySection
{
    public int Offers { get; set; }
    public bool IsOffered { get; set; }
    public bool IsVisited { get; set; }
}

/// <summary>The home that players defend in the field. Losing a level costs a point, and points regenerate one by one.</summary>
sealed class FieldHome
{
    static readonly int maxPoints = MetaConfig.DEAD_Num;
    static readonly long millisecondsPerPoint = (long)MetaConfig.DEAD_Time * 1000;

    public int Blood { get; set; } = maxPoints;

    /// <summary>When the wait for the next point began, in milliseconds.</summary>
    public long Since { get; set; }

    public void LosePoint(long now)
    {
        Recover(now);
        Blood = Math.Max(0, Blood - 1);
    }

    public void Recover(long now)
    {
        long points = Math.Max(0, now - Since) / millisecondsPerPoint;
        Since = Blood + points >= maxPoints ? now : Since + points * millisecondsPerPoint;
        Blood = (int)Math.Min(maxPoints, Blood + points);
    }
}

static class FieldSections
{
    extension(Player player)
    {
        public FieldSection Field => player.Section<FieldSection>();
        public FieldHome Home => player.Section<FieldHome>();
        public FieldHeroSection FieldHeroes => player.Section<FieldHeroSection>();

        public FieldDay FieldToday
        {
            get
            {
                // Keep the offer, because the client may still be showing it after midnight.
                bool isOffered = player.Section<FieldDay>().IsOffered;
                var today = player.Today<FieldDay>();
                today.IsOffered = isOffered;
                return today;
            }
        }
    }
}
