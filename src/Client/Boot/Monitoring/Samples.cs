namespace Script.Logo;

/// <summary>Statistics of the latest measurements. All are 0 if there are no measurements.</summary>
sealed class Samples(int capacity)
{
    readonly Queue<double> values = new(capacity);

    public int Count => values.Count;
    public double Min => At(0);
    public double Max => At(1);

    /// <summary>Limits beyond which a value is an outlier: 1.5 times the interquartile range from the quartiles.</summary>
    public double LowerExtreme => Math.Max(0, At(.25) - OutlierMargin);
    public double UpperExtreme => At(.75) + OutlierMargin;

    public int LowerOutliers => values.Count(value => value < LowerExtreme);

    public double Deviation
    {
        get
        {
            if (Count < 2) return 0;

            double mean = values.Average();
            return Math.Sqrt(values.Sum(value => (value - mean) * (value - mean)) / (Count - 1));
        }
    }

    double OutlierMargin => 1.5 * (At(.75) - At(.25));

    /// <summary>Returns the quantile for the given share, such as 0.5 for the median.</summary>
    public double At(double share)
    {
        int place = Math.Min((int)(Count * share), Count - 1);
        return values.Order().ElementAtOrDefault(place);
    }

    public void Add(double value)
    {
        if (Count == capacity) values.Dequeue();
        values.Enqueue(value);
    }

    public void Clear() => values.Clear();
}
