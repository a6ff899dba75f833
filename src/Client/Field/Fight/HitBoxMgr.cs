namespace Game.Level;

/// <summary>All hit boxes in the merge field. Skills damage the enemies inside them.</summary>
public sealed class HitBoxMgr : SessionIns<HitBoxMgr>
{
    readonly List<THitBox> allHitBox = [];

    internal int Count => allHitBox.Count;

    public THitBox SpawnHitBox(CR8ImpactBox row, SkillCast cast, float seconds)
    {
        int count = row.ImpactBoxOffset.Count;
        if (count is not (0 or 2))
        {
            Dizi.BattleAssets.Report(
                $"{(ImpactBoxRange)row.ImpactBoxRange}ColliderTrigger UpdateColliderOffset error offset.Length={count}");
        }

        var box = new THitBox(row, cast, seconds);
        allHitBox.Add(box);
        return box;
    }

    public void Update(float seconds)
    {
        for (int i = 0; i < allHitBox.Count; i++) allHitBox[i].Update(seconds);
        allHitBox.RemoveAll(static box => box.IsOver);
    }

    /// <summary>Draws the outlines of all hit boxes for one frame.</summary>
    public void Draw()
    {
        foreach (var box in allHitBox) box.Draw();
    }

    public void Clear()
    {
        foreach (var box in allHitBox) box.Dispose();
        allHitBox.Clear();
    }

    protected override void OnSessionEnd() => Clear();
}
