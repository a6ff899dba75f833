namespace UI;

/// <summary>The portrait of any player. Shows nothing until it is filled.</summary>
public sealed class PlayerIconWidget : HeadIconWidget
{
    // If the node was used for the player's own portrait before, it would continue to update itself.
    public PlayerIconWidget(SceneObject? root) : base(root)
    {
        UIHelper.RemoveComponent<SelfHeadIconCompent>(root);
        Empty();
    }
}
