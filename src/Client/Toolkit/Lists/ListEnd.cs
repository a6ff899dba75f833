namespace Skeln.UI;

/// <summary>What a list knows of one of its ends, where the factory gives no more rows.</summary>
/// <param name="way">1 where the indexes rise, -1 where they fall.</param>
sealed class ListEnd(int way)
{
    /// <summary>The outermost index that the factory is known to give.</summary>
    public int Known { get; set; }

    /// <summary>The factory has been asked for more, and had none.</summary>
    public bool IsFixed { get; set; }

    /// <summary>Notes that there is a row with this index.</summary>
    public void Reach(int index)
    {
        if (way * index <= way * Known) return;

        Known = index;
        IsFixed = false;
    }

    /// <summary>Notes that this is the last row on this side.</summary>
    public void Fix(int index)
    {
        Known = index;
        IsFixed = true;
    }

    /// <summary>No row follows that one.</summary>
    public bool IsAt(int index) => IsFixed && index == Known;
}
