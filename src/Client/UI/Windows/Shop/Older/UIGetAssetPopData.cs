namespace UI;

/// <summary>The offers of a currency.</summary>
public sealed class UIGetAssetPopData : PopupData
{
    public List<GetAssetPopData> assetPopDatas = [];
    public GetPropPopData? propData;
    public GameCurrencyEnum assetType;
    public int configId;
    public Action? openCallBack, closeCallback;
    public bool srcCanvasOverlayMode, isSilver;
}
