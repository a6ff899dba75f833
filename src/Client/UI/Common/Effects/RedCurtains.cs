namespace UI;

public enum Danger { Boss, Attack }

/// <summary>The red curtains at the screen's rims. They hang there as long as any danger lasts.</summary>
public sealed class RedCurtains : SessionIns<RedCurtains>
{
    readonly HashSet<Danger> dangers = [];

    public void Warn(Danger danger, bool lasts)
    {
        if (lasts)
        {
            dangers.Add(danger);
            if (!WndMgr.IsUIShow<BossRedPanel>()) WndMgr.Show<BossRedPanel>();
        }
        else if (dangers.Remove(danger) && dangers.Count == 0)
        {
            WndMgr.Hide<BossRedPanel>();
        }
    }
}
