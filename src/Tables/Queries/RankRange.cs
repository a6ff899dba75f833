namespace Cfg.G;

/// <summary>Ranges of ranks in the reward tables of rankings.</summary>
public static class RankRange
{
    extension(List<int> range)
    {
        /// <summary>Whether a rank is in this range, which consists of its first and last rank.</summary>
        public bool IncludesRank(int place) => range[0] <= place && place <= range[1];
    }
}
