namespace UI;

/// <summary>The tabs of the chat window.</summary>
public enum ChatTabs { Invalid, World, Notifications, Horde, Alliance, Hot, Follow, PrivateChat, Mail, CrossServer }
