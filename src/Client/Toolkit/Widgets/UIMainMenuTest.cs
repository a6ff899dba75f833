namespace Skeln.UI;

/// <summary>A bar of menu buttons. The selected one plays its clip, and the previously selected one its reverse clip.</summary>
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
