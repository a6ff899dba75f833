namespace Skeln.UI;

/// <summary>What a list knows about one of its ends, where the factory returns no more rows.</summary>
/// <param name="direction">1 for the end with the highest index, -1 for the one with the lowest.</param>
sealed class ListEnd(int direction)
{
    /// <summary>The outermost index for which the factory is known to return a row.</summary>
    public int KnownIndex { get; set; }

    /// <summary>Whether the factory has already been asked for a further row and had none.</summary>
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

    /// <summary>Whether no row follows this one.</summary>
    public bool IsAt(int index) => IsFixed && index == KnownIndex;
}
