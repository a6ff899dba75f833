namespace Script.Utils;

/// <summary>Puts the merge field's area into the middle of a screen that is narrower than 9:16, such as that of a long phone.</summary>
public sealed class MergeAreaOffset : Component
{
    const float Narrow = 9 / 16f;

    public Transform? _mergeAreaTran;

    protected override void OnCreate()
    {
        if (Screen.Width < Narrow * Screen.Height && _mergeAreaTran != null)
            _mergeAreaTran.Position = new(0, 0, -1);
    }
}
