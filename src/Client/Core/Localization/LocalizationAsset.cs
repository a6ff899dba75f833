namespace Skeln.Localization;

/// <summary>An asset that contains texts by key.</summary>
public sealed class LocalizationAsset : DataAsset
{
    public LocalizationDictionary LocalizationDic = [];

    protected override void OnLoaded() => LocalizationDic.OnAfterDeserialize();
}

public sealed class LocalizationDictionary : SerializableDictionary<string, string>;
