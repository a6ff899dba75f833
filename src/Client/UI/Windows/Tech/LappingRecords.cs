namespace UI;

/// <summary>One row of the lapping task window.</summary>
public sealed class TechLappingItmeData
{
    public int TechId, TaskId;
}

/// <summary>The controls of the popup that tells what a lapping does.</summary>
public sealed class UITchLappingEffectPop : UIWidget
{
    public Text TextTitle = null!, TextEffectDes = null!;
    public Image ImgIcon = null!;
    public SceneObject GoStar1 = null!, GoStar2 = null!, GoStar3 = null!;
}

/// <summary>The controls of the popup that invites a hero to a lapping task.</summary>
public sealed class UIEraInviteHeroWidget : UIWidget
{
    public SceneObject BtnSure = null!, BtnOneKeyInvite = null!, btnClose = null!, Lock = null!;
    public SceneObject[] Item = [], Conditions = [];
    public SkelnLoopListView m_ListView = null!;
}
