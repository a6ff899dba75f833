namespace Script.Utils;

/// <summary>Moves the area of the merge field on screens narrower than 9:16.</summary>
public sealed class MergeAreaOffset : Component
{
    const float NarrowAspect = 9 / 16f;

    public Transform? _mergeAreaTran;

    protected override void OnCreate()
    {
        if (Screen.Width < NarrowAspect * Screen.Height && _mergeAreaTran != null)
            _mergeAreaTran.Position = new(0, 0, -1);
    }
}
