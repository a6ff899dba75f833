namespace UI;

[Later("Player")]
public sealed class LoadUrlHeadIcon : Component
{
    public void Init(string url) { }
}
