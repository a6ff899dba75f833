namespace Skeln.Localization;

/// <summary>Texts by key, kept as an asset of their own.</summary>
public sealed class LocalizationAsset : DataAsset
{
    public LocalizationDictionary LocalizationDic = [];

    protected override void OnLoaded() => LocalizationDic.OnAfterDeserialize();
}

public sealed class LocalizationDictionary : SerializableDictionary<string, string>;
