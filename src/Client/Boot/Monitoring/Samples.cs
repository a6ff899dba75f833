namespace Script.Logo;

/// <summary>The latest measurements of one quantity. Without any, every figure is 0.</summary>
sealed class Samples(int most)
{
    readonly Queue<double> values = new(most);

    public int Count => values.Count;
    public double Min => At(0);
    public double Max => At(1);

    /// <summary>The bounds beyond which a value is an outlier: one and a half times the middle half's width away from it.</summary>
    public double LowerExtreme => Math.Max(0, At(.25) - Fence);
    public double UpperExtreme => At(.75) + Fence;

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

    double Fence => 1.5 * (At(.75) - At(.25));

    /// <summary>The value that this share of all lies below.</summary>
    public double At(double share)
    {
        int place = Math.Min((int)(Count * share), Count - 1);
        return values.Order().ElementAtOrDefault(place);
    }

    public void Add(double value)
    {
        if (Count == most) values.Dequeue();
        values.Enqueue(value);
    }

    public void Clear() => values.Clear();
}
