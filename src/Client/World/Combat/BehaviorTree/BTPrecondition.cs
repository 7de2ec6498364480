/*
 * Builds yes-or-no conditions for a behaviour tree out of smaller ones. A caller asks the topmost
 * for IsTrue; combining nodes ask their children, handing the same working data down until a leaf
 * answers. Operands are added in the constructor as tree children.
 */
namespace Vela.BehaviorTree;

/// <summary>Whether an action can be done.</summary>
public abstract class BTPrecondition(int maxChildCount) : BTTreeNode(maxChildCount)
{
    public abstract bool IsTrue(TBTWorkingData wData);
}

/// <summary>
/// With room for 0 children, AddChild only logs a warning and leaves the child out.
/// </summary>
public abstract class BTPreconditionLeaf() : BTPrecondition(0);

public abstract class BTPreconditionUnary : BTPrecondition
{
    protected BTPreconditionUnary(BTPrecondition child) : base(1) => AddChild(child);

    protected bool Child(TBTWorkingData wData) => GetChild<BTPrecondition>(0)!.IsTrue(wData);
}

public abstract class BTPreconditionBinary : BTPrecondition
{
    /// <summary>
    /// Order matters: Left reads index 0 and Right index 1; the limit of 2 keeps out a third.
    /// </summary>
    protected BTPreconditionBinary(BTPrecondition left, BTPrecondition right) : base(2) => AddChild(left).AddChild(right);

    protected bool Left(TBTWorkingData wData) => GetChild<BTPrecondition>(0)!.IsTrue(wData);
    protected bool Right(TBTWorkingData wData) => GetChild<BTPrecondition>(1)!.IsTrue(wData);
}

public sealed class BTPreconditionTRUE : BTPreconditionLeaf
{
    public override bool IsTrue(TBTWorkingData wData) => true;
}

public sealed class BTPreconditionFALSE : BTPreconditionLeaf
{
    public override bool IsTrue(TBTWorkingData wData) => false;
}

public sealed class BTPreconditionNOT(BTPrecondition child) : BTPreconditionUnary(child)
{
    public override bool IsTrue(TBTWorkingData wData) => !Child(wData);
}

public sealed class BTPreconditionAND(BTPrecondition left, BTPrecondition right) : BTPreconditionBinary(left, right)
{
    /// <summary>
    /// A false left side settles it, and the right is not asked.
    /// </summary>
    public override bool IsTrue(TBTWorkingData wData) => Left(wData) && Right(wData);
}

public sealed class BTPreconditionOR(BTPrecondition left, BTPrecondition right) : BTPreconditionBinary(left, right)
{
    public override bool IsTrue(TBTWorkingData wData) => Left(wData) || Right(wData);
}

public sealed class BTPreconditionXOR(BTPrecondition left, BTPrecondition right) : BTPreconditionBinary(left, right)
{
    /// <summary>
    /// Here ^ asks both sides each time; true and true give false.
    /// </summary>
    public override bool IsTrue(TBTWorkingData wData) => Left(wData) ^ Right(wData);
}
