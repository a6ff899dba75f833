namespace Cfg.G;

/// <summary>The ranges of places by which tables give the prizes of rankings.</summary>
public static class PlaceRange
{
    extension(List<int> range)
    {
        /// <summary>Whether a place in a ranking lies in this range, which tables give by its first place and its last.</summary>
        public bool Spans(int place) => range[0] <= place && place <= range[1];
    }
}
