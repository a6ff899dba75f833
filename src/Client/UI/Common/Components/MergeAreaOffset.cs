namespace Script.Utils;

/// <summary>Centres the area of the merge field on screens narrower than 9:16, such as those of tall phones.</summary>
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
