namespace Skeln.UI;

/// <summary>Tracks what is known about one end of a list.</summary>
/// <param name="direction">1 for the end with the highest index, -1 for the one with the lowest.</param>
sealed class ListEnd(int direction)
{
    /// <summary>The outermost index found so far; 0 at first.</summary>
    public int KnownIndex { get; set; }

    /// <summary>Whether there is known to be no further row.</summary>
    public bool IsFixed { get; set; }

    /// <summary>Notes that there is a row with this index.</summary>
    public void Reach(int index)
    {
        if (direction * index <= direction * KnownIndex) return;

        KnownIndex = index;
        IsFixed = false;
    }

    /// <summary>Notes that this is the last row on this side.</summary>
    public void Fix(int index)
    {
        KnownIndex = index;
        IsFixed = true;
    }

    /// <summary>Whether this is known to be the outermost row.</summary>
    public bool IsAt(int index) => IsFixed && index == KnownIndex;
}
