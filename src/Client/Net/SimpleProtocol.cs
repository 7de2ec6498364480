/*
 * Expand picks a rewrite by the message's first byte and its length, and the helpers append the
 * result piece by piece to a buffer that the caller owns. Messages with packed flags go through
 * ExpandFlags, which takes one 16-bit word apart. Those with motion end in ExpandNumbers, which
 * turns 16-bit integers into floats; ExpandMoving and ExpandDest lead there object by object.
 * After false the buffer is empty, and the caller goes on with the message it has.
 */
using System.Buffers.Binary;
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core.Net;

/// <summary>
/// A server may send some messages in a shorter layout: flags share a number with what follows,
/// positions and speeds are hundredths in 16 bits. This brings them back to the usual layout.
/// </summary>
static class SimpleProtocol
{
    const int ObjectId = 8;
    const int FlagsAt = 1 + ObjectId;
    const int DestNumbers = 8; // position, turn and speeds, followed by a mode
    const int ShortDest = ObjectId + DestNumbers * 2 + 4;
    const int MostMoving = 256;

    /// <summary>Writes the usual layout; false when the message stays as it is.</summary>
    public static bool Expand(ReadOnlySpan<byte> message, BufferData target)
    {
        // Clearing comes first and the helpers check lengths before they append, so false leaves
        // nothing half written. An empty message raises at its first byte.
        target.Clear();
        switch ((GlobalServerMsg)message[0])
        {
            case GlobalServerMsg.SERVER_OBJECT_PROPERTY:
                return ExpandFlags(message, target, firstFlag: 14, withIndex: false);
            case GlobalServerMsg.SERVER_RECORD_ADDROW or GlobalServerMsg.SERVER_RECORD_DELROW:
                return ExpandFlags(message, target, firstFlag: 12, withIndex: false);
            case GlobalServerMsg.SERVER_RECORD_GRID:
                return ExpandFlags(message, target, firstFlag: 14, withIndex: true);

            // Here 17 bytes become 25. A shorter message falls through to the default, and bytes
            // behind the four numbers are dropped.
            case GlobalServerMsg.SERVER_LOCATION when message.Length >= FlagsAt + 4 * 2:
                target.Append(message[..FlagsAt]);
                ExpandNumbers(message.Slice(FlagsAt, 4 * 2), target);
                return true;
            case GlobalServerMsg.SERVER_MOVING when message.Length >= 1 + ShortDest:
                target.Append(message[..1]);
                ExpandDest(message[1..], target);
                return true;
            case GlobalServerMsg.SERVER_ALL_DEST when message.Length >= 3:
                return ExpandMoving(message, target);
            default:
                return false;
        }
    }

    static bool ExpandFlags(ReadOnlySpan<byte> message, BufferData target, int firstFlag, bool withIndex)
    {
        if (message.Length < FlagsAt + 2)
            return false;
        int word = BinaryPrimitives.ReadUInt16LittleEndian(message[FlagsAt..]);
        // The flags become a byte of their own ahead of the id, though they arrive behind it.
        target.Append([message[0], (byte)(word >> firstFlag)]);
        target.Append(message[1..FlagsAt]);
        word &= (1 << firstFlag) - 1;
        if (withIndex)
        {
            // With firstFlag 14, the word 0x4083 gives flag 1 and leaves 131, which splits into
            // index 2 and number 3.
            target.Append([(byte)(word >> 6), 0]);
            word &= 63;
        }
        target.Append([(byte)word, (byte)(word >> 8)]);
        target.Append(message[(FlagsAt + 2)..]);
        return true;
    }

    static bool ExpandMoving(ReadOnlySpan<byte> message, BufferData target)
    {
        int count = BinaryPrimitives.ReadUInt16LittleEndian(message[1..]);
        if (count > MostMoving)
        {
            LogHelper.Debug("proc server mutil object count greater 50 ");
            return false;
        }
        // Checked for the whole list before anything is appended: two objects need 3 + 2 * 28 = 59
        // bytes.
        if (message.Length < 3 + count * ShortDest)
            return false;
        target.Append(message[..3]);
        for (var i = 0; i < count; i++)
            ExpandDest(message[(3 + i * ShortDest)..], target);
        return true;
    }

    /// <summary>
    /// Reads 28 bytes and appends 44; the span may run on into the next objects.
    /// </summary>
    static void ExpandDest(ReadOnlySpan<byte> dest, BufferData target)
    {
        target.Append(dest[..ObjectId]);
        ExpandNumbers(dest.Slice(ObjectId, DestNumbers * 2), target);
        target.Append(dest.Slice(ObjectId + DestNumbers * 2, 4));
    }

    static void ExpandNumbers(ReadOnlySpan<byte> numbers, BufferData target)
    {
        for (var i = 0; i < numbers.Length; i += 2)
        {
            // The number is signed and the division is in floats, so -250 becomes -2.5.
            BinaryPrimitives.WriteSingleLittleEndian(target.Room(4), BinaryPrimitives.ReadInt16LittleEndian(numbers[i..]) / 100f);
            target.Grow(4);
        }
    }
}
