using Game.Config;

namespace LocalServer;

/// <summary>A visit to the field, under way or the last one.</summary>
sealed class FieldSection
{
    public bool IsOpen { get; set; }

    /// <summary>The visit's last level has been fought; the client is about to leave.</summary>
    public bool IsOver { get; set; }

    public int FirstLevel { get; set; }

    /// <summary>The level that was begun last.</summary>
    public int Level { get; set; }

    /// <summary>Soldiers who were bought and not sold.</summary>
    public long Bought { get; set; }

    public long Merged { get; set; }

    /// <summary>What the visit has brought so far, in gold.</summary>
    public long Balance { get; set; }

    public bool IsBossBeaten { get; set; }

    /// <summary>Whether at least one of its levels was won.</summary>
    public bool HasWon { get; set; }

    /// <summary>How many victories each level has seen.</summary>
    public Dictionary<int, int> Victories { get; } = [];

    /// <summary>How many there have been, with this one.</summary>
    public int Visits { get; set; }

    /// <summary>The offer that the client hasn't settled yet; 0 for none.</summary>
    public int Guest { get; set; }

    /// <summary>The offer whose price has been paid.</summary>
    public int PaidOffer { get; set; }

    public bool HadGuest { get; set; }
    public int GiftsTaken { get; set; }

    /// <summary>Begins the next visit.</summary>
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

/// <summary>The home that the field defends. A lost level costs a point, and points come back one by one.</summary>
sealed class FieldHome
{
    static readonly int most = MetaConfig.DEAD_Num;
    static readonly long millisecondsPerPoint = (long)MetaConfig.DEAD_Time * 1000;

    public int Blood { get; set; } = most;

    /// <summary>When the wait for the next point began, in milliseconds.</summary>
    public long Since { get; set; }

    public void Lose(long now)
    {
        Recover(now);
        Blood = Math.Max(0, Blood - 1);
    }

    public void Recover(long now)
    {
        long points = Math.Max(0, now - Since) / millisecondsPerPoint;
        Since = Blood + points >= most ? now : Since + points * millisecondsPerPoint;
        Blood = (int)Math.Min(most, Blood + points);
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
                // The client may show an offer past midnight.
                bool isOffered = player.Section<FieldDay>().IsOffered;
                var today = player.Today<FieldDay>();
                today.IsOffered = isOffered;
                return today;
            }
        }
    }
}
