namespace Game.Level;

/// <summary>All projectiles in the merge field.</summary>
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
        // Don't use foreach: a projectile that bursts may add others.
        for (int i = 0; i < allBullet.Count; i++) allBullet[i].Update(seconds);
        allBullet.RemoveAll(static bullet => bullet.IsOver);
    }

    /// <summary>Draws the projectiles' paths for one frame.</summary>
    /// <param name="seconds">Flight time to draw, in seconds; 0 for the entire remaining flight.</param>
    public void DrawPaths(float seconds)
    {
        foreach (var bullet in allBullet) bullet.DrawPath(seconds);
    }

    public void Clear()
    {
        foreach (var bullet in allBullet) bullet.Dispose();
        allBullet.Clear();
    }

    protected override void OnSessionEnd() => Clear();
}
