namespace UI;

/// <summary>A button that shows its price.</summary>
[Later("Widgets")]
public class BtnCostWidget(SceneObject? root) : BaseBtnWidget(root)
{
    public void SetData(VMData? vMData, string desc) { }
}
