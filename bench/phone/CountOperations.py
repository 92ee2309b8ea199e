#!/usr/bin/env python3
"""Makes a fragment shader count what it does: CountOperations.py SHADER INDEX, GLSL of version 410 in and out.

It is optimised as a phone's driver would, so that what has no effect doesn't count. Then each run of instructions adds
what it costs to `cost.operations[INDEX]`, and each pixel one to `cost.pixels[INDEX]`.
Needs the packages glslang-tools, spirv-tools and spirv-cross.
"""
import re
import subprocess
import sys
import tempfile

COUNTERS = """layout(early_fragment_tests) in;
layout(std430, binding = 7) buffer Cost { uint pixels[64]; uint operations[64]; } cost;
"""
# For each number of the result. What isn't named here only moves numbers about.
COSTS = dict.fromkeys("""FAdd FSub FMul FDiv FMod IAdd ISub IMul SDiv UDiv VectorTimesScalar Select
    FOrdLessThan FOrdGreaterThan FOrdLessThanEqual FOrdGreaterThanEqual FOrdEqual FUnordNotEqual IEqual INotEqual
    SLessThan ULessThan SGreaterThan LogicalAnd LogicalOr ConvertFToS ConvertFToU ConvertSToF ConvertUToF""".split(), 1)
COSTS |= {"MatrixTimesVector": 4, "MatrixTimesMatrix": 16, "Dot": 3, "DPdx": 2, "DPdy": 2, "ImageSampleImplicitLod": 8,
          "ImageSampleExplicitLod": 8, "ImageSampleDrefImplicitLod": 32, "ImageSampleDrefExplicitLod": 32}
FUNCTIONS = dict.fromkeys("FAbs Floor Fract Sqrt InverseSqrt Exp2 Log2 Sin Cos FMin FMax Fma UMin UMax".split(), 1)
FUNCTIONS |= {"FClamp": 2, "UClamp": 2, "FMix": 2, "SmoothStep": 6, "Pow": 3, "Exp": 2, "Log": 2, "Length": 5,
              "Distance": 8, "Normalize": 3, "Reflect": 4, "Cross": 3, "Atan2": 12, "Atan": 10}


def run(*command, text=None):
    return subprocess.run(command, input=text, text=True, check=True, stdout=subprocess.PIPE).stdout


def cost_of(line, widths):
    match = re.match(r"\s*%\S+ = Op(\w+) (%\S+)(?: %\S+ (\w+))?", line)
    if not match:
        return 0
    name, result, function = match.groups()
    width = widths.get(result, 1)
    if name == "ExtInst":
        return FUNCTIONS.get(function, 0) * width
    return COSTS.get(name, 0) * (1 if name.startswith("Image") else width)


def instrumented(assembly, index):
    lines = assembly.splitlines()
    widths = {}
    for line in lines:
        if match := re.match(r"\s*(%\S+) = OpTypeVector %\S+ (\d)", line):
            widths[match[1]] = int(match[2])
    # The shader counts its pixels already: the same place, but for the member, takes the operations.
    pixels = next(line for line in lines if "OpAccessChain" in line and " %cost " in line)
    counting = next(line for line in lines if "OpAtomicIAdd" in line)
    integer, place, scope, order = re.search(r"OpAtomicIAdd (%\S+) (%\S+) (%\S+) (%\S+)", counting).groups()
    result, pointer, member, at = re.search(r"(%\S+) = OpAccessChain (%\S+) %cost (%\S+) (%\S+)", pixels).groups()
    constants, body, block, number = {}, [], [], 0
    begun = False

    def close():
        nonlocal number
        total = sum(cost_of(line, widths) for line in block)
        if total:
            constants[total] = f"%cost_{total} = OpConstant {integer} {total}"
            number += 1
            first = next((i for i, line in enumerate(block) if not re.search(r"Op(Label|Phi|Variable)\b", line)))
            block[first:first] = [f"%place_{number} = OpAccessChain {pointer} %cost %cost_member {at}",
                                  f"%sum_{number} = OpAtomicIAdd {integer} %place_{number} {scope} {order} "
                                  f"%cost_{total}"]
        body.extend(block)
        block.clear()

    for line in lines:
        if "OpLabel" in line:
            begun = True
        if begun:
            block.append(line)
            if re.search(r"Op(Branch|BranchConditional|Switch|Return|ReturnValue|Kill|Unreachable)\b", line):
                close()
                begun = False
        else:
            body.append(line)
    constants["member"] = f"%cost_member = OpConstant {integer} 1"
    first = next(i for i, line in enumerate(body) if "= OpFunction " in line)
    return "\n".join(body[:first] + list(constants.values()) + body[first:])


def main():
    path, index = sys.argv[1:]
    shader = open(path).read().replace("#version 410", "#version 450", 1)
    head, rest = shader.split("\n", 1)
    shader = f"{head}\n{COUNTERS}{rest}".replace("void main()", "void shade()")
    shader += f"void main() {{ atomicAdd(cost.pixels[{index}], 1u); shade();"
    if "out vec4 fragColor;" in shader:  # only the last value of a pixel's colour is worth anything
        shader = shader.replace("out vec4 fragColor;", "out vec4 shown;\nvec4 fragColor;") + " shown = fragColor;"
    shader += " }\n"
    with tempfile.TemporaryDirectory() as folder:
        source, binary = f"{folder}/shader.frag", f"{folder}/shader.spv"
        open(source, "w").write(shader)
        run("glslangValidator", "-G100", "--aml", "--amb", source, "-o", binary)
        run("spirv-opt", "-O", binary, "-o", binary)
        counted = instrumented(run("spirv-dis", "--no-indent", binary), index)
        open(source, "w").write(counted)
        run("spirv-as", "--preserve-numeric-ids", "--target-env", "spv1.0", source, "-o", binary)
        glsl = run("spirv-cross", binary, "--version", "450", "--no-420pack-extension", "--remove-unused-variables")
    # Filament binds blocks and textures by their names.
    glsl = re.sub(r"layout\(binding = \d+, std140\)", "layout(std140)", glsl)
    glsl = re.sub(r"layout\(binding = \d+\) uniform", "uniform", glsl)
    print(glsl)


main()
