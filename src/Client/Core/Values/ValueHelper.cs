using System.Runtime.CompilerServices;

namespace Vela.Client.Core;

public static class ValueHelper
{
    /// <summary>
    /// Makes the pools of values and lists. It runs by itself before anything else of the client does,
    /// so server, tools and tests take values without a start-up call.
    /// </summary>
#pragma warning disable CA2255 // Meant for programs, and fitting here: without pools no value can be made.
    [ModuleInitializer]
#pragma warning restore CA2255
    public static void InitilizePools()
    {
        Pool<ValueList>(max: 256, initial: 8);
        Pool<NullValue>(max: 16);
        Pool<BooleanValue>(max: 256);
        Pool<IntValue>(max: 4096, initial: 128); // integer cells are most of the traffic
        Pool<LongValue>(max: 1024, initial: 64);
        Pool<FloatValue>(max: 1024, initial: 64);
        Pool<DoubleValue>(max: 256, initial: 4);
        Pool<StringValue>(max: 1024);
        Pool<WideStrValue>(max: 1024);
        Pool<ObjectValue>(max: 1024);
        Pool<ByteValue>(max: 1024);
    }

    public static bool IsValid(int type) => VarTypeHelper.IsValid(type);
    public static string? GetString(int type) => VarTypeHelper.GetString(type);

    // The list server's socket thread takes values too, hence the lock.
    static void Pool<T>(int max, int initial = 0) where T : new() =>
        PoolMgr<T>.Instance().Init(new TThreadPool<T>(new TPool<T>(new TPoolFactory<T>(), max, initial)));
}
