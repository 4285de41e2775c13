/*
 * Tells two kinds of server apart by number; an unset value, 0, is neither.
 */
namespace SimpleNetwork;

public enum ServerType
{
    GATEWAY_TYPE = 5,
    LOGIN_TYPE = 6,
}
