namespace Skeln.UI;

/// <summary>A bar of menu buttons: the chosen one plays its clip, the one before it the reverse.</summary>
public sealed class UIMainMenuTest : Component
{
    public List<Animation> disable = [];
    public int index;
    public string animName = "MainMenuBtnAnim", animName1 = "MainMenuBtnAnimReverse";

    public void Show(int id)
    {
        if (id == index) return;

        disable[index].Play(animName1);
        disable[id].Play(animName);
        index = id;
    }

    protected override void OnStart()
    {
        foreach (var (id, button) in disable.Index())
            button.SceneObject.GetOrAdd<Button>().Clicked += () => Show(id);
    }
}

/// <summary>Marks an image that shows words, with the key of those words.</summary>
public sealed class ImageIndex : Component
{
    public string LocalizationIndex = "";
}
