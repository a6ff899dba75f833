namespace UI;

public enum Danger { Boss, Attack }

/// <summary>The red curtains at the edges of the screen, which are visible while there is any danger.</summary>
public sealed class RedCurtains : SessionIns<RedCurtains>
{
    readonly HashSet<Danger> dangers = [];

    public void SetDanger(Danger danger, bool isActive)
    {
        if (isActive)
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
