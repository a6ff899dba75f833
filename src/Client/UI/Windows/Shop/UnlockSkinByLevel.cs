namespace UI;

/// <summary>The battlefield's four skins, with a mark on the one in use. Clicking one shows its details.</summary>
[Popup("MainCity/UIMainWorldSkin")]
public sealed class UnlockSkinByLevel : BasePopupLayer
{
    static readonly (int Id, string Card)[] skins = [(201, "Normal"), (1061, "Desert"), (301, "Fire"), (401, "Ice")];

    [PopupField("Root")] SceneObject root;

    public override bool DisposeOnClose => true;

    protected override void OnInit()
    {
        foreach (var (id, card) in skins) root.Child(card).OnClick(() => ShowDetail(id));
    }

    protected override void OnOpenStart()
    {
        foreach (var (id, card) in skins)
            if (FieldSkins.Find(id) is { } skin) FieldSkins.ShowPicture(root.Get<Image>($"{card}/Picture"), skin);
        ShowMarks();
    }

    [PopupEvent(TEventType.RefreshSkin)]
    void ShowMarks()
    {
        int used = FieldSkins.Selected?.id ?? 0;
        foreach (var (id, card) in skins)
        {
            root.Child($"{card}/Select").Active = id == used;
            root.Child($"{card}/Lock").Active = FieldSkins.Find(id) is not { isHas: true };
        }
    }

    static void ShowDetail(int id)
    {
        if (FieldSkins.Find(id) is { } skin)
            PopupManager.I.ShowDialog<UnlockSkinDetail>(new UnlockSkinDetailData { SkinData = skin });
    }
}
