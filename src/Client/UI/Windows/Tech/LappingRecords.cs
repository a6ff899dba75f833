namespace UI;

/// <summary>One row of the lapping task window.</summary>
public sealed class TechLappingItmeData
{
    public int TechId, TaskId;
}

/// <summary>The controls of the popup that tells what a lapping does.</summary>
public sealed class UITchLappingEffectPop : UIWidget
{
    public Text TextTitle, TextEffectDes;
    public Image ImgIcon;
    public SceneObject GoStar1, GoStar2, GoStar3;
}

/// <summary>The controls of the popup that invites a hero to a lapping task.</summary>
public sealed class UIEraInviteHeroWidget : UIWidget
{
    public SceneObject BtnSure, BtnOneKeyInvite, btnClose, Lock;
    public SceneObject[] Item = [], Conditions = [];
    public SkelnLoopListView m_ListView;
}
