namespace UI;

public enum HeroEmptyEnum { Show = -1, None, Lock, Add }

/// <summary>A card that can also represent an empty or a locked slot.</summary>
public class HeroEmptyWidget(SceneObject? root) : HeroNewWidget(root)
{
    public virtual void SetData(HeroEmptyEnum emptyType)
    {
        itemObj.Alive?.Active = emptyType == HeroEmptyEnum.Show;
        GetChild("Empty").Alive?.Active = emptyType != HeroEmptyEnum.Show;
        foreach (var candidate in Enum.GetValues<HeroEmptyEnum>())
            GetComponent<Image>($"Empty/{candidate}").Alive?.Enabled = candidate == emptyType;
    }
}
