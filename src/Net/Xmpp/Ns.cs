/*
 * Holds the XML namespaces as XNamespace values, so that an expression such as Ns.Bind + "bind"
 * gives the full name with which elements are built and compared. Elements with the same local
 * name but different namespaces don't match, so each string must equal the peer's exactly,
 * including case and any version suffix.
 */
using System.Xml.Linq;

namespace Net.Xmpp;

/// <summary>The namespaces of the protocol and of its extensions.</summary>
public static class Ns
{
    public static readonly XNamespace Client = "jabber:client";
    public static readonly XNamespace Streams = "http://etherx.jabber.org/streams";
    public static readonly XNamespace Tls = "urn:ietf:params:xml:ns:xmpp-tls";
    public static readonly XNamespace Sasl = "urn:ietf:params:xml:ns:xmpp-sasl";
    public static readonly XNamespace Bind = "urn:ietf:params:xml:ns:xmpp-bind";
    public static readonly XNamespace Session = "urn:ietf:params:xml:ns:xmpp-session";
    /// <summary>
    /// Qualifies the condition and text inside an error. The enclosing error element itself is in
    /// the Client namespace.
    /// </summary>
    public static readonly XNamespace Stanzas = "urn:ietf:params:xml:ns:xmpp-stanzas";

    public static readonly XNamespace Roster = "jabber:iq:roster";
    public static readonly XNamespace Privacy = "jabber:iq:privacy";
    public static readonly XNamespace Ping = "urn:xmpp:ping";

    public static readonly XNamespace Room = "http://jabber.org/protocol/muc";
    public static readonly XNamespace RoomUser = "http://jabber.org/protocol/muc#user";
    public static readonly XNamespace RoomAdmin = "http://jabber.org/protocol/muc#admin";

    public static readonly XNamespace Archive = "urn:xmpp:mam:2";
    public static readonly XNamespace Form = "jabber:x:data";
    public static readonly XNamespace Page = "http://jabber.org/protocol/rsm";
    public static readonly XNamespace Forward = "urn:xmpp:forward:0";
    public static readonly XNamespace Delay = "urn:xmpp:delay";
}
