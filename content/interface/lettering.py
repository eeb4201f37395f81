#!/usr/bin/env python3
"""Completes lettering.json from its plain letters: adds the letters with accents and the spacing of pairs.

    python3 content/interface/lettering.py

Draw in "plain" and "marks" only; "letters" and "pairs" are written by this tool."""
import json, os, re, unicodedata
FILE = os.path.join(os.path.dirname(os.path.abspath(__file__)), 'lettering.json')
SIGNS = dict(zip('\u0300\u0301\u0302\u0303\u0304\u0306\u0307\u0308\u030a\u030b\u030c\u0326\u0327\u0328',
                 'grave acute hat tilde bar bowl dot dots ring strokes wedge comma tail hook'.split()))
STRUCK = dict(zip('ØøÐĐđŁłĦħŦŧŊŋþ', 'OoDDdLlHhTtNnp'))                # their marks are no signs of their own
MIDDLE = {'C': 35, 'G': 36, 'L': 8, 'S': 29, 'c': 26, 'j': 10, 'l': 0, 's': 22, 't': 22, 'y': 25}
FOOT = {'A': 66, 'E': 42, 'U': 38, 'a': 50, 'e': 36, 'u': 48}

def points(path):
    """points along the centre lines, about 3 units apart"""
    out, x, y, start = [], 0, 0, (0, 0)
    def line(a, b):
        n = max(1, int(max(abs(a[0]-b[0]), abs(a[1]-b[1]))/3))
        out.extend((a[0]+(b[0]-a[0])*i/n, a[1]+(b[1]-a[1])*i/n) for i in range(n+1))
    for op, body in re.findall(r'([A-Za-z])([^A-Za-z]*)', path):
        v = [float(t) for t in re.findall(r'-?(?:\d+\.?\d*|\.\d+)', body)]
        if op == 'M': x, y = start = v[0], v[1]; out.append((x, y))
        elif op == 'L': line((x, y), (v[0], v[1])); x, y = v
        elif op == 'H': line((x, y), (v[0], y)); x = v[0]
        elif op == 'V': line((x, y), (x, v[0])); y = v[0]
        elif op == 'v': y += v[0]
        elif op == 'Z': line((x, y), start); x, y = start
        elif op == 'C':
            for i in range(25):
                t = i/24; u = 1-t
                out.append(tuple(u**3*p+3*u*u*t*v[k]+3*u*t*t*v[k+2]+t**3*v[k+4] for k, p in ((0, x), (1, y))))
            x, y = v[4], v[5]
    return out

BANDS = range(-108, 32, 5)
def sides(path):
    """how far the letter reaches to the left and right in each band of heights"""
    ps = points(path); out = []
    for b in BANDS:
        xs = [x for x, y in ps if abs(y-b) <= 9]
        out.append((min(xs), max(xs)) if xs else None)
    return out

def gap(a, wa, b, low, even=36, far=62, near=29):
    """distance between two letters at which the white between them looks even, from height low up to the baseline"""
    pairs = [(y, wa-p[1]+q[0] if p and q else 99) for y, p, q in zip(BANDS, a, b)]
    white = [w for y, w in pairs if low <= y <= 0]
    lo, hi = -60, 60
    for _ in range(20):
        mid = (lo+hi)/2
        lo, hi = (mid, hi) if sum(min(w+mid, far) for w in white)/len(white) < even else (lo, mid)
    return max(lo, near-min(w for _, w in pairs))               # never so near that they touch

def tidy(v): return f'{v:.1f}'.rstrip('0').rstrip('.')
def moved(path, dx, dy=0):
    """the path shifted; all its steps are absolute but v"""
    def step(m):
        op, v = m[1], [float(t) for t in re.findall(r'-?(?:\d+\.?\d*|\.\d+)', m[2])]
        if op in 'vZ': return m[0]
        if op == 'H': return 'H'+tidy(v[0]+dx)+' '
        if op == 'V': return 'V'+tidy(v[0]+dy)+' '
        return op+' '.join(f'{tidy(v[i]+dx)},{tidy(v[i+1]+dy)}' for i in range(0, len(v), 2))+' '
    return re.sub(r'([A-Za-z])([^A-Za-z]*)', step, path).strip()

data = json.load(open(FILE))
plain, marks = data['plain'], data['marks']
letters = {c: list(v) for c, v in plain.items()}
like = {'ı': 'i'}
for c in map(chr, (*range(0xC0, 0x250), *range(0x1E00, 0x1F00))):
    o, *signs = STRUCK.get(c) or unicodedata.normalize('NFD', c)
    if o == c or o not in letters: continue
    like[c] = o
    if c > 'ſ' and c not in 'ȘșȚț': continue                        # too rare: the game shows the plain letter
    w, p = plain[o]
    if c in marks:                                                  # drawn for this letter alone
        letters[c] = [max(w, *(x for x, _ in points(marks[c]))), p+' '+marks[c]]
        continue
    mark = SIGNS[signs[0]]
    if mark == 'tail' and o not in 'CScs': mark = 'comma'
    xs, ys = zip(*points(marks[mark]))
    if w == 0 and max(xs)-min(xs) > 20: w, p = 16, moved(p, 8)
    if ys[0] < 0 and o in 'ij': p = p[:p.rindex(' M')]              # instead of its dot
    middle = FOOT.get(o, w/2) if mark == 'hook' else MIDDLE.get(o, w/2)
    lift = -34 if ys[0] < 0 and (o.isupper() or o in 'hl') else 0
    letters[c] = [w, p+' '+moved(marks[mark], middle, lift)]
shape = {c: sides(p) for c, (w, p) in plain.items()}
usual = [c for c in plain if c.isascii() and c not in '@#{}[]<>^~|_\\$%&*=+;:()' or c in '’“”„«»–']
def between(a, b):
    high = lambda c: c.isupper() or c.isdigit()
    g = gap(shape[a], plain[a][0], shape[b], -100 if high(a) and high(b) else -68)
    return g if a.isalnum() and b.isalnum() else min(max(g, 20 if b in '.,' else 28), 32)
want = {(a, b): between(a, b)-30 for a in usual for b in usual}
# what all pairs of a letter share becomes part of the letter's own width; the rest is kept as pairs
body = [c for c in usual if c.isalnum()]
left = {c: 0 for c in plain}; right = dict(left)
for _ in range(12):
    for c in usual: right[c] = sum(want[c, b]-left[b] for b in body)/len(body)
    for c in usual: left[c] = sum(want[a, c]-right[a] for a in body)/len(body)
for c in letters:
    o = like.get(c, c); l, r = round(left[o if o in left else c]), round(right[o if o in right else c])
    letters[c] = [letters[c][0]+l+r, moved(letters[c][1], l)]
pairs = {}
for (a, b), w in want.items():
    rest = round(w-round(right[a])-round(left[b]))
    if abs(rest) >= 5 and (a.isalpha() or b.isalpha()): pairs[a+b] = rest
row = lambda d: ',\n'.join(f'{json.dumps(k, ensure_ascii=False)}:{json.dumps(v, ensure_ascii=False, separators=(",", ":"))}' for k, v in d.items())
def lines(d):
    items = [f'{json.dumps(k, ensure_ascii=False)}:{v}' for k, v in d.items()]
    return ',\n'.join(','.join(items[i:i+20]) for i in range(0, len(items), 20))
with open(FILE, 'w') as f:
    f.write('{"about":'+json.dumps(data['about'], ensure_ascii=False)+',\n"plain":{\n'+row(plain)+'},\n"marks":{\n'+row(marks)+'},\n"letters":{\n'+row(letters)
            +'},\n"like":'+json.dumps(like, ensure_ascii=False, separators=(',', ':'))+',\n"pairs":{'+lines(pairs)+'}}\n')
print(len(letters), 'letters', len(pairs), 'pairs')
