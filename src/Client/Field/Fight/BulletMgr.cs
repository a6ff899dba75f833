namespace Game.Level;

/// <summary>What flies through the field and strikes whom it meets.</summary>
public sealed class BulletMgr : SessionIns<BulletMgr>
{
    readonly List<TBullet> allBullet = [];

    internal int Count => allBullet.Count;

    /// <summary>Adds a bullet for each row of the group.</summary>
    public void SpawnGroup(int group, SkillCast cast)
    {
        foreach (var row in CH<CR8BulltGroup>.RawList())
            if (row.GroupId == group) allBullet.Add(new(row, cast));
    }

    public void Update(float seconds)
    {
        // A bullet that bursts may add others.
        for (int i = 0; i < allBullet.Count; i++) allBullet[i].Update(seconds);
        allBullet.RemoveAll(static bullet => bullet.IsOver);
    }

    /// <summary>Shows their ways for one frame.</summary>
    /// <param name="seconds">How much of the way is shown; 0 shows all of it.</param>
    public void DrawWays(float seconds)
    {
        foreach (var bullet in allBullet) bullet.DrawWay(seconds);
    }

    public void Clear()
    {
        foreach (var bullet in allBullet) bullet.Dispose();
        allBullet.Clear();
    }

    protected override void OnSessionEnd() => Clear();
}
