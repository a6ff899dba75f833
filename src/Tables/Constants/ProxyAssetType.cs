/// <summary>Kinds of icon templates, each in a folder of its own.</summary>
public enum ProxyAssetType { Icon, Mask, IconBkg, IconFront, Template, Q5_Icon }
