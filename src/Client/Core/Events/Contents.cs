namespace Common;

/// <summary>The arguments of one event. Depending on its parameters, a callback gets all of them, the first few, or none.</summary>
interface IContents
{
    void PassTo(Delegate callback);
}

readonly struct Contents : IContents
{
    public void PassTo(Delegate callback) => ((Action)callback)();
}

readonly struct Contents<T1>(T1 a) : IContents
{
    public void PassTo(Delegate callback)
    {
        if (callback is Action<T1> all)
            all(a);
        else
            new Contents().PassTo(callback);
    }
}

readonly struct Contents<T1, T2>(T1 a, T2 b) : IContents
{
    public void PassTo(Delegate callback)
    {
        if (callback is Action<T1, T2> all)
            all(a, b);
        else
            new Contents<T1>(a).PassTo(callback);
    }
}

readonly struct Contents<T1, T2, T3>(T1 a, T2 b, T3 c) : IContents
{
    public void PassTo(Delegate callback)
    {
        if (callback is Action<T1, T2, T3> all)
            all(a, b, c);
        else
            new Contents<T1, T2>(a, b).PassTo(callback);
    }
}

readonly struct Contents<T1, T2, T3, T4>(T1 a, T2 b, T3 c, T4 d) : IContents
{
    public void PassTo(Delegate callback)
    {
        if (callback is Action<T1, T2, T3, T4> all)
            all(a, b, c, d);
        else
            new Contents<T1, T2, T3>(a, b, c).PassTo(callback);
    }
}
