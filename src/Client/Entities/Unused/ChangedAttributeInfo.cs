/*
 * Groups an object id, an attribute type and a state into one immutable value, compared by
 * content.
 */
namespace LuaLayer.Attribute;

public sealed record ChangedAttributeInfo(int objId, AttributeType attributeType, EntityAttributeState state);
