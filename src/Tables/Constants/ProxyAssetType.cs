/// <summary>The asset slots of an icon widget.</summary>
public enum ProxyAssetType { Icon, Mask, IconBkg, IconFront, Template, Q5_Icon }
