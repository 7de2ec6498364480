using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

/// <summary>How the server's schemas name the type of a property or a record column.</summary>
public enum OuterDataType
{
    OUTER_TYPE_UNKNOWN = 0,
    OUTER_TYPE_BYTE = 1,
    OUTER_TYPE_WORD = 2,
    OUTER_TYPE_DWORD = 3,
    OUTER_TYPE_QWORD = 4,
    OUTER_TYPE_FLOAT = 5,
    OUTER_TYPE_DOUBLE = 6,
    OUTER_TYPE_STRING = 7,
    OUTER_TYPE_WIDESTR = 8,
    OUTER_TYPE_OBJECT = 9,
}

public static class Const
{
    /// <summary>Escapes itself inside a frame and, doubled, ends it.</summary>
    public const byte MESSAGE_END_SUFFIX = 0xEE;
    /// <summary>Follows an escaped <see cref="MESSAGE_END_SUFFIX"/>.</summary>
    public const byte MESSAGE_MID_SUFFIX = 0;

    // Characters of fixed-width names; a closing zero comes on top.
    public const int OUTER_OBJNAME_LENGTH = 32;
    public const int ROLENAME_MAX_LENGTH = 32;
}

/// <summary>Where an object is. One from the pool still holds the values of its last use.</summary>
public sealed class OuterPost
{
    static readonly TPool<OuterPost> Pool = new(new TPoolFactory<OuterPost>(), nMaxPools: 256, nInitPools: 0);

    public float x, y, z, orient;

    public static OuterPost Create() => Pool.Create();
    public static void Destory(OuterPost post) => Pool.Destory(post);

    public bool initOuterPost(LoadArchive ar) => Fields(new MessageBody(ar));

    public bool Fields(MessageBody body) => body.Float(ref x) && body.Float(ref y) && body.Float(ref z) && body.Float(ref orient);
}

/// <summary>Where an object goes, and how. One from the pool still holds the values of its last use.</summary>
public sealed class OuterDest
{
    static readonly TPool<OuterDest> Pool = new(new TPoolFactory<OuterDest>(), nMaxPools: 256, nInitPools: 0);

    public float x = 9999, y = 9999, z = 9999, orient;
    public float MoveSpeed = 8, RotateSpeed = 100, JumpSpeed = 100, Gravity;
    public int Mode = 1;

    public static OuterDest Create() => Pool.Create();
    public static void Destory(OuterDest dest) => Pool.Destory(dest);

    public bool initOuterDest(LoadArchive ar) => Fields(new MessageBody(ar));

    public bool Fields(MessageBody body) =>
        body.Float(ref x) && body.Float(ref y) && body.Float(ref z) && body.Float(ref orient)
        && body.Float(ref MoveSpeed) && body.Float(ref RotateSpeed) && body.Float(ref JumpSpeed) && body.Float(ref Gravity)
        && body.Int32(ref Mode);
}
