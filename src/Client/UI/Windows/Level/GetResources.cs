namespace Dizi.UI;

[Later("Formation")]
public sealed class GetResources : UIBase
{
    public override string assetPath => "";

    public void UpdateData(Vector3 coinPos, float coinNum) { }
}

public sealed class UIGetResourceInitData : UIData
{
    public Vector3 pot_World;
    public float coin_Num;
}
