namespace UI;

public enum ChatTabs { Invalid, World, Notifications, Horde, Alliance, Hot, Follow, PrivateChat, Mail, CrossServer }
