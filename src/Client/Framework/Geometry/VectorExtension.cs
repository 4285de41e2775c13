/*
 * Lets Abs be called on the vector itself: (-1, 2) becomes (1, 2).
 */
namespace Client.Framework;

public static class VectorExtension
{
    public static Vector2 Abs(this Vector2 vec) => Vector2.Abs(vec);

    public static Vector3 Abs(this Vector3 vec) => Vector3.Abs(vec);

    public static Vector4 Abs(this Vector4 vec) => Vector4.Abs(vec);
}
