namespace UI;

/// <summary>The head of any player. It shows nothing until it is filled.</summary>
public sealed class PlayerIconWidget : HeadIconWidget
{
    // A node that has shown the player's own head would go on following it.
    public PlayerIconWidget(SceneObject? root) : base(root)
    {
        UIHelper.RemoveComponent<SelfHeadIconCompent>(root);
        Empty();
    }
}
